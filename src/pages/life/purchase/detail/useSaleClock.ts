import { computed, reactive, ref } from 'vue'
import type { SaleDetail } from '@/common/api/deals'
import { useCountdown } from '@/common/time/useCountdown'
import { withCountdowns } from '@/components/deal/saleRows'

/** The time left as "HH:mm:ss" while it runs, and empty before and after. */
function useTimeLeft() {
  const deadline = ref<number>()
  const { left, start } = useCountdown(
    () => deadline.value ?? 0,
    () => (deadline.value = undefined),
  )
  function count(milliseconds?: number) {
    deadline.value = milliseconds === undefined ? undefined : Date.now() + milliseconds
    start()
  }
  return { text: computed(() => (deadline.value ? left.value.countdown : '')), count }
}

/** The countdowns to the begin and to the end of the sale. */
export function useSaleClock() {
  const [begin, end] = [useTimeLeft(), useTimeLeft()]
  const keepsSecret = ref(false)

  function start(base: SaleDetail['base']) {
    const hasTimes = base.saleBeginTime && base.saleEndTime
    const { startBackTime, endBackTime } = withCountdowns(hasTimes ? base : {})
    keepsSecret.value = String(base.preheatPriceFlag) === '0'
    begin.count(startBackTime)
    end.count(endBackTime)
  }

  const isPriceSecret = computed(() => keepsSecret.value && begin.text.value !== '')
  return reactive({ untilBegin: begin.text, untilEnd: end.text, isPriceSecret, start })
}
