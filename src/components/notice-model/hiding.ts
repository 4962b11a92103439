import type { AppNotice } from '@/common/api/notice'
import { getStorage, setStorage } from '@/platform/storage'

/**
 * The storage key of the times until which notices stay hidden, in milliseconds. The home page reads them before it
 * shows notices.
 */
export const NOTICE_TIMES_KEY = 'quva_noticeTime'
export type NoticeTime = { id: AppNotice['id']; time: number }

const MINUTE = 60_000
/** Twenty years, in minutes. */
const FOR_GOOD = 10_512_000

/** Hides each notice for its own interval, or all of them for good. */
export function hideNotices(list: Pick<AppNotice, 'id' | 'openInterval'>[], isForGood = false): void {
  const stored = getStorage<NoticeTime[]>(NOTICE_TIMES_KEY)
  const hidden = list.map(({ id, openInterval }) => ({
    id,
    time: Date.now() + (isForGood ? FOR_GOOD : Number(openInterval) || 0) * MINUTE,
  }))
  setStorage(NOTICE_TIMES_KEY, [...(Array.isArray(stored) ? stored : []), ...hidden])
}
