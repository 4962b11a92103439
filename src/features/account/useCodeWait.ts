import { computed } from 'vue'
import { useCountdown } from '@/common/time/useCountdown'

const WAIT = 59_000

/** The seconds until another SMS code can be requested; 0 if it can be now. */
export function useCodeWait() {
  let deadline = 0
  const { left, start } = useCountdown(() => deadline)

  function begin() {
    deadline = Date.now() + WAIT
    start()
  }

  return { seconds: computed(() => left.value.totalSeconds), begin }
}
