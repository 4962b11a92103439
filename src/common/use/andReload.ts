import { inBackground } from '@/common/request'
import { throwFault } from '@/common/util/fault'

/** The page waits for neither, and a second failure neither speaks nor takes the word from the first. */
function look(reload: () => unknown) {
  Promise.resolve(inBackground(new AbortController().signal, reload)).catch(throwFault)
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
    look(reload)
    throw failure
  })

/**
 * The same where the page learns from the back end, and from nothing else, what a good step has changed.
 *
 *     const { send } = useSending((coupon: Coupon) => andReload(claimCoupon(coupon.id), coupons.load))
 */
export const andReload = <Answer>(step: Promise<Answer>, reload: () => unknown): Promise<Answer> =>
  orReload(step, reload).then((answer) => {
    void reload()
    return answer
  })
