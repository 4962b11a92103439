import { watch } from 'vue'
import { useDelay } from '../time/useDelay'

/** Milliseconds in which the last window fades. */
const BETWEEN = 300

/**
 * Lets a dialog that the passenger didn't ask for wait until the earlier ones have been answered.
 *
 *     const awaitTurn = useTurn()
 *     await awaitTurn(() => reminder.show)
 */
export function useTurn() {
  const delay = useDelay()
  return async (isTaken: () => boolean): Promise<void> => {
    while (isTaken()) {
      await new Promise<void>((resolve) => watch(isTaken, () => resolve(), { once: true }))
      await delay(BETWEEN)
    }
  }
}
