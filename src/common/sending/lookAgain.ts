import { inTime } from '../loading/inTime'
import { rethrowBug } from '../rethrowBug'
import { patienceNow } from '../slowLine'

/** Milliseconds that a press waits for the look at most. */
const PATIENCE = 2000

/**
 * For a step that can't be taken back, and that the back end would carry out although the page shows an old state: the
 * passenger may have changed something on another phone. The step asks for it once more. If it isn't what the passenger
 * sees, the page shows it anew, and nothing is sent until the next press.
 *
 *     const now = await lookAgain(() => getLifeOrderInfo(orderId))
 *     if (now?.data && !isAsShown(now.data)) return showAnew(now.data)
 *
 * Gives nothing if there is no quick answer, and the step then goes on. On a slow line it doesn't even ask, since the
 * press would wait in vain. A step that may cost money without a word must know the state: it uses `inTime` instead.
 */
export async function lookAgain<Answer>(ask: () => Promise<Answer>): Promise<Answer | undefined> {
  // This is twice the time that the last call has taken.
  if (patienceNow(0) > 2 * PATIENCE) return
  return inTime(ask, { patience: PATIENCE, isQuiet: true }).catch((failure) => void rethrowBug(failure))
}
