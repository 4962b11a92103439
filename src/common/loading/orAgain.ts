import { asFromHere } from '@/common/request'
import { patienceSoFar } from '@/common/slowLine'
import { wait } from '@/common/time/wait'

/** Milliseconds after which an answer may have got lost on a usual line. On a slow one it is more. */
const LATE = 5000

/**
 * Gives the answer to a question that decides a step, such as who pays. An answer can get lost in a lift or a car park. So
 * if the question has failed or its answer is late, it is asked once more, and the first answer counts. `asked` is the
 * question itself if it was asked earlier.
 *
 *     const { data } = await orAgain(() => getForbiddenArea(adCode))
 */
export function orAgain<Answer>(ask: () => Promise<Answer>, asked = ask()): Promise<Answer> {
  const askAgain = asFromHere(ask)
  const late = wait(patienceSoFar(LATE)).then(() => Promise.reject())
  return Promise.race([asked, late])
    .catch(() => Promise.any([asked, askAgain()]))
    .catch(() => asked)
}
