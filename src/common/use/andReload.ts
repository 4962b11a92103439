import { inBackground } from '@/common/request'
import { throwFault } from '@/common/util/fault'

/**
 * Loads what a page shows without a word when that fails, since nobody has tapped for it. This covers the calls that
 * `reload` makes at once; one that comes behind an `await` speaks, unless it is made `asFromHere`.
 */
export async function reloadQuietly(reload: () => unknown): Promise<void> {
  try {
    await inBackground(new AbortController().signal, reload)
  } catch (failure) {
    throwFault(failure)
  }
}

/**
 * For a step that changes what the page shows: when it has failed, the page asks for the true state. The step may have
 * been carried out, and only its answer lost; a further tap would then be refused for ever.
 *
 *     const { send } = useSending(async (phrase: Phrase) => {
 *       await orReload(deletePhrase(phrase.id), load)
 *       …
 *     })
 */
export const orReload = <Answer>(step: Promise<Answer>, reload: () => unknown): Promise<Answer> =>
  step.catch((failure) => {
    void reloadQuietly(reload)
    throw failure
  })

/**
 * The same where the back end knows best what a good step has changed: the page asks in both cases. A good step stays
 * good, and isn't told as an error, when that fails. What it has changed for certain belongs to the step itself, or the
 * page would show its old state meanwhile.
 *
 *     await andReload(deletePhrase(phrase.id).then(() => drop(phrase)), load)
 */
export const andReload = <Answer>(step: Promise<Answer>, reload: () => unknown): Promise<Answer> =>
  step.finally(() => void reloadQuietly(reload))
