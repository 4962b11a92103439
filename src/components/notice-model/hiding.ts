import type { AppNotice } from '@/common/api/notice'
import { getStorage, setStorage } from '@/platform/storage'

/** Until when each notice stays hidden, in milliseconds; the home page reads it before it shows notices. */
export const NOTICE_TIMES_KEY = 'quva_noticeTime'
export type NoticeTime = { id: AppNotice['id']; time: number }

const MINUTE = 60_000
/** Twenty years. */
const FOR_GOOD = 10_512_000

/** Hides each notice of the list for its own interval, or all for good. */
export function hideNotices(list: Pick<AppNotice, 'id' | 'openInterval'>[], isForGood = false): void {
  const stored = getStorage<NoticeTime[]>(NOTICE_TIMES_KEY)
  const hidden = list.map(({ id, openInterval }) => ({
    id,
    time: Date.now() + (isForGood ? FOR_GOOD : Number(openInterval) || 0) * MINUTE,
  }))
  setStorage(NOTICE_TIMES_KEY, [...(Array.isArray(stored) ? stored : []), ...hidden])
}
