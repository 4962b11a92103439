import { inBackground, report } from '@/common/request'
import { inTime } from '../loading/inTime'
import { rethrowBug } from '../rethrowBug'

/**
 * For a step that can't be repeated after a lost answer, because it would be refused or done twice. After a failure
 * `isDone` finds out whether the step was carried out all the same; until then the button stays locked and no failure
 * is shown. If `isDone` gets no answer either, the step has failed. The step shows no loading indicator of its own.
 *
 *     await orDone(() => closeAccount(code), async (failure) => isUnanswered(failure) && isAccountGone())
 */
export async function orDone(
  step: () => Promise<unknown>,
  isDone: (failure: unknown) => Promise<boolean>,
): Promise<void> {
  try {
    await inBackground(new AbortController().signal, step)
  } catch (failure) {
    rethrowBug(failure)
    const look = inTime(() => isDone(failure), { isQuiet: true })
    const wasDone = await look.catch((silence) => void rethrowBug(silence))
    if (wasDone) return
    report(failure)
    throw failure
  }
}
