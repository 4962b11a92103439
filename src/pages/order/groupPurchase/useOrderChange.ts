import { answerOf } from '@/common/answerOf'
import type { Id } from '@/common/api/call'
import { type PurchaseOrder, getLifeOrderInfo } from '@/common/api/purchase'
import { isUnanswered } from '@/common/request'
import { orDone } from '@/common/sending/orDone'
import { useBackAfter } from '@/common/sending/useBack'
import type { useIndicator } from '@/common/sending/useIndicator'
import { useSecondTap } from '@/common/sending/useSecondTap'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { storedUser } from '@/common/token'
import { t } from '@/locale'

type Change<Body> = {
  /** The request's body. Nothing if the form can't be sent. */
  form: () => Body | undefined
  send: (body: Body) => Promise<{ code: number }>
  /** Whether the order shows the change. Without it a lost answer leaves the form as it is. */
  isDone?: (order: PurchaseOrder, body: Body) => boolean
  /** Gets the order as it is after a change that has failed. */
  learn?: (order: PurchaseOrder) => void
  success: () => string
  /** Shows the loading indicator until it is known whether the change was carried out. */
  withIndicator?: ReturnType<typeof useIndicator>
}

/**
 * The orders with a change on its way. If two were on their way at once, the one that arrives last would count, not the
 * one that was chosen last.
 */
const changing = new Set<string>()

/**
 * The button of a form that changes an order's vouchers and then goes back to the order. An order has one change at a
 * time, from whichever page. The button stays locked until its change has failed or the page has gone.
 */
export function useOrderChange<Body extends { orderId: Id }>({
  form,
  send,
  isDone,
  learn,
  success,
  withIndicator = (step) => step(),
}: Change<Body>) {
  const [goBack, isSecondTap] = [useBackAfter(), useSecondTap()]

  /** A try of this form got no answer. Only then can a refusal mean that the form itself has made the change. */
  let isInDoubt = false

  async function isFoundDone(body: Body, failure: unknown) {
    if (!isDone) return false
    isInDoubt ||= isUnanswered(failure)
    const { data: order } = await getLifeOrderInfo(body.orderId)
    if (order === null) return false
    const wasDone = isInDoubt && isDone(order, body)
    if (!wasDone) learn?.(order)
    return wasDone
  }

  /**
   * Carries out the change. It must not wait for anything of the page, which may have gone, since the next page needs
   * the lock.
   */
  async function carryOutAlone(body: Body) {
    const id = String(body.orderId)
    changing.add(id)
    try {
      await withIndicator(() =>
        orDone(
          () => answerOf(send(body)),
          (failure) => isFoundDone(body, failure),
        ),
      )
    } finally {
      changing.delete(id)
    }
  }

  const { isSending, send: submit } = useSending(async () => {
    const body = form()
    if (!body) return
    if (changing.has(String(body.orderId))) return alert(t('vouchers.changeStillOut'))
    const sender = storedUser()?.id
    await carryOutAlone(body)
    if (storedUser()?.id !== sender) return
    alert(success())
    await goBack()
  })

  return { isSending, submit: () => void (isSecondTap() || submit()) }
}
