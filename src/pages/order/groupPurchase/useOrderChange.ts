import { shallowReactive, watch } from 'vue'
import type { Id } from '@/common/api/call'
import { type PurchaseOrder, getLifeOrderInfo } from '@/common/api/purchase'
import { storedUser } from '@/common/token'
import { reloadQuietly } from '@/common/use/andReload'
import { orDone } from '@/common/use/orDone'
import { useBackAfter } from '@/common/use/useBack'
import type { useIndicator } from '@/common/use/useIndicator'
import { useSecondTap } from '@/common/use/useSecondTap'
import { useSending } from '@/common/use/useSending'
import { answerOf } from '@/common/util/answerOf'
import { alert } from '@/common/util/toast'
import { usePage } from '@/shell/lifecycle'
import { orderText } from './orderText'

type Change<Body> = {
  /** Gives nothing where the form can't be sent. */
  form: () => Body | undefined
  send: (body: Body) => Promise<{ code: number }>
  /** Whether the order shows the change. Without it a lost answer leaves the form as it is. */
  isDone?: (order: PurchaseOrder, body: Body) => boolean
  /** Takes the order as it stands after a change that failed. */
  learn?: (order: PurchaseOrder) => void
  success: () => string
  /** Shows that the page waits, until it is known whether the change is through. */
  withIndicator?: ReturnType<typeof useIndicator>
}

/** Orders of which a change is out. Of two at once the one that arrives last would hold, not the one chosen last. */
const changing = shallowReactive(new Set<string>())

/**
 * The button of a form that changes an order's vouchers and leads back to the order. Each order has one change at a time,
 * whichever page sends it. The button is locked until its own has failed or the page has gone.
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

  async function isFoundDone(body: Body) {
    if (!isDone) return false
    const { data: order } = await getLifeOrderInfo(body.orderId)
    if (order === null) return false
    const wasDone = isDone(order, body)
    if (!wasDone) learn?.(order)
    return wasDone
  }

  /** Nothing of the page may be waited for here: it may have gone, and the next one needs the lock. */
  async function carryOutAlone(body: Body) {
    const id = String(body.orderId)
    changing.add(id)
    try {
      await withIndicator(() =>
        orDone(
          () => answerOf(send(body)),
          () => isFoundDone(body),
        ),
      )
    } finally {
      changing.delete(id)
    }
  }

  const { isSending, send: submit } = useSending(async () => {
    const body = form()
    if (!body) return
    if (changing.has(String(body.orderId))) return alert(orderText('changeStillOut'))
    const sender = storedUser()?.id
    await carryOutAlone(body)
    if (storedUser()?.id !== sender) return
    alert(success())
    await goBack()
  })

  return { isSending, submit: () => void (isSecondTap() || submit()) }
}

/** For the order's own page, to which the passenger has gone back before the change was through. */
export function onOrderChanged(orderId: Id, reload: () => unknown) {
  const { visible } = usePage()
  watch(
    () => changing.has(String(orderId)),
    (isOut) => !isOut && visible.value && void reloadQuietly(reload),
  )
}
