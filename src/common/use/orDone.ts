import { report } from '@/common/request'
import { throwFault } from '@/common/util/fault'
import { unbroken } from '@/shell/late'
import { quietly } from './andReload'
import { inTime } from './inTime'

/**
 * For a step that mustn't be repeated, nor told as failed, when only its answer was lost. Before a failure is told
 * `isDone` looks whether the step was carried out all the same; without an answer to that it counts as failed.
 *
 *     await orDone(() => closeAccount(code), async (failure) => isUnanswered(failure) && isAccountGone())
 */
export async function orDone(
  step: () => Promise<unknown>,
  isDone: (failure: unknown) => Promise<boolean>,
): Promise<void> {
  try {
    await unbroken(quietly(step))
  } catch (failure) {
    throwFault(failure)
    const look = inTime(() => isDone(failure), { isQuiet: true })
    const wasDone = await look.catch((silence) => void throwFault(silence))
    if (wasDone) return
    report(failure)
    throw failure
  }
}
