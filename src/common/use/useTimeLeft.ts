import { watch } from 'vue'
import { useCountdown } from './useCountdown'

/** What is left until a moment that may change, or not be known yet (NaN). Its end changes nothing. */
export function useTimeLeft(deadline: () => number) {
  const { left, start } = useCountdown(deadline)
  watch(deadline, start, { immediate: true })
  return left
}
