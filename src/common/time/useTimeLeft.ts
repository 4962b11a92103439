import { watch } from 'vue'
import { useCountdown } from './useCountdown'

/** The time left until a moment that may change, or isn't known yet (NaN). Nothing happens at its end. */
export function useTimeLeft(deadline: () => number) {
  const { left, start } = useCountdown(deadline)
  watch(deadline, start, { immediate: true })
  return left
}
