import { inject, ref } from 'vue'
import type { PlatformWithdrawal } from '@/common/api/notice'
import { isWithin, stopSpan } from '@/common/showing/serviceStop'
import { onHide, onShow } from '@/shell/lifecycle'
import { surfaceKey } from '@/shell/surface'

/** The longest delay of a timer in milliseconds. A longer one would fire at once. */
const LONGEST_WAIT = 2 ** 31 - 1

/** The operator's stop of immediate calls. It begins and ends at its times, also while the page shows. */
export function useStopCall() {
  const surface = inject(surfaceKey)!
  const isStopCall = ref(false)
  /** The message for passengers during the stop. */
  const stopRealService = ref('')
  let record: PlatformWithdrawal | null = null
  let timer: ReturnType<typeof setTimeout>

  function follow() {
    clearTimeout(timer)
    const [span, now] = [stopSpan(record), Date.now()]
    isStopCall.value = isWithin(span, now)
    if (!span) return
    const untilChange = (isStopCall.value ? span.over : span.begin) - now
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
