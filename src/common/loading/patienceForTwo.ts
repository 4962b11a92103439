import { LONGEST_WAIT, patienceSoFar } from '@/common/slowLine'
import { wait } from '@/common/time/wait'

/** Milliseconds for one answer on a usual line. */
const USUAL = 5000

/**
 * Resolves when a step has waited long enough for two answers, one after the other: after 10 s, or later if the answers
 * that come meanwhile are late ones.
 *
 *     await Promise.race([areasAndTheirPoints, patienceForTwo()])
 */
export async function patienceForTwo(): Promise<void> {
  const begin = performance.now()
  const left = () => begin + Math.min(2 * patienceSoFar(USUAL), LONGEST_WAIT) - performance.now()
  while (left() > 0) await wait(Math.ceil(left()))
}
