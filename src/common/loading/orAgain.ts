import { asFromHere } from '@/common/request'
import { LONGEST_WAIT, answers, patienceSoFar } from '@/common/slowLine'
import { wait } from '@/common/time/wait'

/** Milliseconds after which an answer may have got lost on a usual line. On a slow one it is more. */
const LATE = 5000
const SECOND = 1000

/** Fails when an answer is late although others have come meanwhile. Without any, it is the line that is slow. */
async function overdue(): Promise<never> {
  const before = answers
  const patience = () => (answers === before ? LONGEST_WAIT : patienceSoFar(LATE))
  for (let waited = 0; waited < patience(); waited += SECOND) await wait(SECOND)
  return Promise.reject()
}

/**
 * Gives the answer to a question that decides a step, such as who pays. An answer can get lost in a lift or a car park. So
 * if the question has failed or its answer is overdue, it is asked once more, and the first answer counts. `asked` is the
 * question itself if it was asked earlier.
 *
 *     const { data } = await orAgain(() => getForbiddenArea(adCode))
 */
export function orAgain<Answer>(ask: () => Promise<Answer>, asked = ask()): Promise<Answer> {
  const askAgain = asFromHere(ask)
  return Promise.race([asked, overdue()])
    .catch(() => Promise.any([asked, askAgain()]))
    .catch(() => asked)
}
