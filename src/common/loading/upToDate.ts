import { asFromHere } from '@/common/request'
import { overdue } from '@/common/slowLine'

/** Milliseconds for which an answer is new. */
const NEW_FOR = 60_000

/**
 * For what decides a step, such as who pays: others can change it while the page is open, and an answer can get lost in a
 * lift or a car park. Call `ask` when the page opens or shows, and let the step wait for `news`. If the question is older
 * than a minute, has failed or is overdue, it is then asked once more, and the first answer counts.
 */
export function upToDate<Answer>(question: () => Promise<Answer>) {
  let askedAt = -Infinity
  let answer: Promise<Answer>
  let late: () => Promise<void>

  function ask(): Promise<Answer> {
    ;[askedAt, late, answer] = [Date.now(), overdue(), question()]
    // The step asks again.
    answer.catch(() => {})
    return answer
  }

  async function news(): Promise<Answer> {
    if (Date.now() - askedAt > NEW_FOR) void ask()
    const [earlier, askAgain] = [answer, asFromHere(ask)]
    const isKnown = await Promise.race([earlier.then(() => true), late().then(() => false)]).catch(() => false)
    return isKnown ? earlier : (answer = Promise.any([earlier, askAgain()]).catch(() => earlier))
  }

  return { ask, news }
}
