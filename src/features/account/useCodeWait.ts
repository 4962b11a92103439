import { computed } from 'vue'
import { useCountdown } from '@/common/use/useCountdown'

const WAIT = 59_000

/** The seconds until another SMS code may be asked for; 0 when it may. */
export function useCodeWait() {
  let deadline = 0
  const { left, start } = useCountdown(() => deadline)

  function begin() {
    deadline = Date.now() + WAIT
    start()
  }

  return { seconds: computed(() => left.value.totalSeconds), begin }
}
