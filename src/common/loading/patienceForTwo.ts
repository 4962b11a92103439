import { LONGEST_WAIT, patienceSoFar } from '@/common/slowLine'
import { wait } from '@/common/time/wait'

/** Milliseconds for one answer on a usual line. */
const USUAL = 5000
const SECOND = 1000

/**
 * Resolves when a step has waited long enough for two answers, one after the other: after 10 s, or later if the answers
 * that come meanwhile are late ones. It counts second by second: a phone that is put away stops the app, and no answer
 * comes then.
 *
 *     await Promise.race([areasAndTheirPoints, patienceForTwo()])
 */
export async function patienceForTwo(): Promise<void> {
  for (let waited = 0; waited < Math.min(2 * patienceSoFar(USUAL), LONGEST_WAIT); waited += SECOND) await wait(SECOND)
}
