import { patienceSoFar } from '@/common/slowLine'
import { wait } from '@/common/time/wait'

/** Milliseconds for which an answer is new. */
const NEW_FOR = 60_000
/** Milliseconds that a step waits for the news at most, since it can go on without them. On a slow line it is more. */
const PATIENCE = 5000

/**
 * For what others can change while a page is open. Call `renew` at each show, and let a step that depends on it wait for
 * `news`: the question that is still out, or another one if the last answer is older than a minute. With a new answer the
 * step needn't wait.
 */
export function renewing<Answer>(ask: () => Promise<Answer>) {
  let answeredAt = -Infinity
  let asking: Promise<Answer> | undefined

  async function renew(): Promise<Answer> {
    const mine = (asking = ask())
    try {
      const answer = await mine
      answeredAt = Date.now()
      return answer
    } finally {
      if (asking === mine) asking = undefined
    }
  }

  function news() {
    const answer = asking ?? (Date.now() - answeredAt < NEW_FOR ? undefined : renew())
    return answer && Promise.race([answer, wait(patienceSoFar(PATIENCE))])
  }

  return { renew, news }
}
