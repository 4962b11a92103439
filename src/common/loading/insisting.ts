import { asFromHere } from '@/common/request'
import { LONGEST_WAIT, answers, patienceSoFar } from '@/common/slowLine'
import { wait } from '@/common/time/wait'

/** Milliseconds after which an answer may have got lost on a usual line. On a slow one it is more. */
const LATE = 5000
const SECOND = 1000

/** Resolves when an answer is late although others have come meanwhile. Without any, it is the line that is slow. */
async function overdue(): Promise<void> {
  const before = answers
  const patience = () => (answers === before ? LONGEST_WAIT : patienceSoFar(LATE))
  for (let waited = 0; waited < patience(); waited += SECOND) await wait(SECOND)
}

/**
 * For what decides a step, such as who pays: an answer can get lost in a lift or a car park. Call `ask` when the page
 * opens, and let the step wait for `news`. If the question has failed or its answer is overdue, it is then asked once
 * more, and the first answer counts.
 */
export function insisting<Answer>(question: () => Promise<Answer>) {
  let answer: Promise<Answer> | undefined
  let late: Promise<void>

  function begin(): Promise<Answer> {
    late = overdue()
    return question()
  }

  function ask(): Promise<Answer> {
    answer = begin()
    // The step asks again.
    answer.catch(() => {})
    return answer
  }

  function news(): Promise<Answer> {
    const [earlier, askAgain] = [answer ?? ask(), asFromHere(begin)]
    answer = Promise.race([earlier, late.then(() => Promise.reject())])
      .catch(() => Promise.any([earlier, askAgain()]))
      .catch(() => earlier)
    return answer
  }

  return { ask, news }
}
