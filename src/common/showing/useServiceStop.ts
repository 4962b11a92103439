import { computed, shallowRef } from 'vue'
import { type PlatformWithdrawal, sysAppPlatformWithdrawal } from '@/common/api/notice'
import { upToDate } from '../loading/upToDate'
import { noticeSpan, promptsOf } from './serviceStop'
import { useWithin } from './useWithin'

/**
 * The operator's stop of the whole platform or of one business. The operator may begin or lift it while the page is
 * open, so look again at each return.
 *
 *     const stop = useServiceStop({ type: 1, businessType: 'EXPRESS' })
 *     onReturn(stop.news)
 */
export function useServiceStop(query: Parameters<typeof sysAppPlatformWithdrawal>[0]) {
  /** Null if there is no stop, undefined until that is known. */
  const record = shallowRef<PlatformWithdrawal | null>()
  const isTold = useWithin(() => noticeSpan(record.value))
  /** The notice for a bar. Null before and after its time. */
  const bar = computed(() => {
    const notice = record.value
    return notice?.promptContent && isTold.value && promptsOf(notice).inBar ? notice : null
  })
  let [asked, answered] = [0, 0]

  /** Gives the stop. A failure changes nothing, nor does an answer that comes after that to a newer question. */
  async function load() {
    const mine = ++asked
    const { data } = await sysAppPlatformWithdrawal(query)
    if (mine > answered) {
      answered = mine
      record.value = data || null
    }
    return record.value
  }

  return { record, bar, ...upToDate(load) }
}
