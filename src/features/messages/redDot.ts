import { unreadCount } from '@/common/api/notice'
import { inTime } from '@/common/loading/inTime'
import { storedToken } from '@/common/token'
import { setTabBarRedDot as showRedDot } from '@/shell/bars'
import { useStore } from '@/store'

export const MESSAGES_TAB = 2

/** Shows or removes the red dot on the messages tab, which stands for unread notices. */
export async function setTabBarRedDot(): Promise<void> {
  if (!useStore().isLogin) return
  const token = storedToken()
  const answer = await inTime(unreadCount, { isQuiet: true }).catch(() => null)
  if (answer && token === storedToken()) showRedDot(MESSAGES_TAB, Number(answer.data?.totalNum) > 0)
}
