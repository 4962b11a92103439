import { reloadQuietly } from '../reloadQuietly'

/**
 * For a step that changes what the page shows. If the step fails, the page loads the true state: the step may have been
 * carried out and only its answer lost, and then the back end would refuse every further tap.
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
 * Like `orReload`, but the page also loads its data after a good step, because only the back end knows the result. If
 * that load fails, the step still counts as good. Let the step itself show what it has changed for certain, so that the
 * old state doesn't stay in sight meanwhile.
 *
 *     await andReload(deletePhrase(phrase.id).then(() => drop(phrase)), load)
 */
export const andReload = <Answer>(step: Promise<Answer>, reload: () => unknown): Promise<Answer> =>
  step.finally(() => void reloadQuietly(reload))
