import { inject, ref } from 'vue'
import type { PlatformWithdrawal } from '@/common/api/notice'
import { strToDate } from '@/common/util/date'
import { onHide, onShow } from '@/shell/lifecycle'
import { surfaceKey } from '@/shell/surface'

const SECOND = 1000
/** Longer timers fire at once. */
const LONGEST_WAIT = 2 ** 31 - 1

/** How long until a window of the server's times begins and until it is over, in milliseconds; both its ends belong to it. */
function waitsOf(begin = '', end = ''): [untilBegin: number, untilOver: number] {
  const left = (time: string, extra = 0) => (time ? strToDate(time).getTime() + extra - Date.now() : NaN)
  return [left(begin), left(end, SECOND)]
}

export function isNowWithin(begin?: string, end?: string): boolean {
  const [untilBegin, untilOver] = waitsOf(begin, end)
  return untilBegin <= 0 && untilOver > 0
}

/** How the passenger is to be told of a stop at this moment: in a window, in a bar, in both, or not at all. */
export function promptsOf(record: PlatformWithdrawal | null | undefined) {
  const types =
    record && isNowWithin(record.withdrawalBeginTime, record.withdrawalEndTime) ? String(record.promptType) : ''
  return { inWindow: types.includes('1'), inBar: types.includes('2') }
}

/** The operator's stop of immediate calls. It begins and ends by itself, also while the page shows. */
export function useStopCall() {
  const surface = inject(surfaceKey)!
  const isStopCall = ref(false)
  /** What the passenger is told then. */
  const stopRealService = ref('')
  let record: PlatformWithdrawal | null = null
  let timer: ReturnType<typeof setTimeout>

  function follow() {
    clearTimeout(timer)
    if (Number(record?.bizWithdrawalFlag) !== 1) return void (isStopCall.value = false)
    const [untilBegin, untilOver] = waitsOf(record?.bizWithdrawalBeginTime, record?.bizWithdrawalEndTime)
    isStopCall.value = untilBegin <= 0 && untilOver > 0
    const untilChange = untilBegin > 0 ? untilBegin : untilOver
    if (surface.visible.value && untilChange > 0) timer = setTimeout(follow, Math.min(untilChange, LONGEST_WAIT))
  }

  function stopCalls(notice: PlatformWithdrawal | null) {
    record = notice
    stopRealService.value = notice?.promptContent ?? ''
    follow()
  }

  onShow(follow)
  onHide(() => clearTimeout(timer))
  return { isStopCall, stopRealService, stopCalls }
}
