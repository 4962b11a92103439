import { readonly, ref } from 'vue'
import type { Id } from '@/common/api/call'
import { cancelCarOrder, liveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { inTime } from '@/common/loading/inTime'
import { isUnanswered } from '@/common/request'
import { rethrowBug } from '@/common/rethrowBug'
import { changeFrom } from '@/common/sending/changeFrom'
import { isForgotten } from '@/common/sending/isForgotten'
import { useIndicator } from '@/common/sending/useIndicator'
import { useSecondTap } from '@/common/sending/useSecondTap'
import { useSending } from '@/common/sending/useSending'
import { alert, success } from '@/common/showing/toast'
import { strToDate } from '@/common/time/date'
import { useDelay } from '@/common/time/useDelay'
import { useWayOn } from '@/features/placing/useWayOn'
import { t } from '@/locale'
import { keepTrying } from '@/shell/late'
import { onShow, usePage } from '@/shell/lifecycle'
import { navigateTo } from '@/shell/navigation'
import { noteTold, requestOf, submitOrder, taxiOrders } from './doubt'
import { newRideUrl } from './link'
import { CANCEL_REASON } from './noCar'
import { requestAgain } from './resubmission'
import { phaseOf, shownOrder } from './states'
import type { NoCar } from './useNoCar'
import type { Order } from './useOrder'
import type { OrdinaryTaxi } from './useOrdinaryTaxi'
import type { Search } from './useSearch'

type Parts = { order: Order; search: Search; noCar: NoCar; ordinaryTaxi: OrdinaryTaxi }

const DONE = 200
/** Milliseconds. A passenger who gives up doesn't wait longer for the dispatch. */
const SHORT_PATIENCE = 3000
const NEXT_LOOK = 2000
const TRIES_AFTER_SLEEP = 5
const LONG_SEARCH = 10 * 60_000
/**
 * The time that a cancellation takes at most while the phone is awake. If its answer gets lost, the call ends after a
 * minute, and then the page loads the order.
 */
const LOST_ANSWER = 3 * 60_000

/**
 * The ways out of a search for a car: to give up, to call an ordinary taxi instead, or to order the same ride again.
 */
export function useCancelling({ order, search, noCar, ordinaryTaxi }: Parts) {
  const page = usePage()
  const withIndicator = useIndicator()
  const wayOn = useWayOn()
  const cancelOrder = changeFrom(page, cancelCarOrder)
  const reload = () => order.reload({ withIndicator: true })
  const delay = useDelay()
  /** The order is cancelled, but the page may still show its old state. */
  const isLeaving = ref(false)

  /** Runs one of these steps at a time. */
  const { send } = useSending(noCar.whileEnding)

  /** Cancels the order. Gives false if there was nothing left to cancel. */
  async function cancel(reason: string): Promise<boolean> {
    try {
      return (await cancelOrder({ searchId: order.shareInfo.value.liveryId!, search: reason })).code === DONE
    } catch (failure) {
      // The cancellation may have been carried out and only its answer lost. The order then names the reason.
      const now = await reload()
      if (!isUnanswered(failure) || now?.remark !== reason) throw failure
      return true
    }
  }

  /**
   * Whether a car has taken the order in the last moment. That car is not sent away. If the phone slept during the
   * question, a driver may be on the way by now, so it is asked again.
   */
  async function findsCar(): Promise<boolean> {
    const askedAt = Date.now()
    return (await withIndicator(() => inTime(search.findsCar))) || (isForgotten(askedAt) && findsCar())
  }
  /**
   * Whether a car has just taken the order, for a passenger who gives up. Without a quick answer the cancellation goes
   * out.
   */
  const findsCarSoon = () =>
    withIndicator(() => inTime(search.findsCar, { patience: SHORT_PATIENCE, isQuiet: true })).catch(rethrowBug)

  async function leaveSearch() {
    isLeaving.value = true
    const { id } = order.record.value!
    await reload()
    // The page may go on with another order, whose answer was lost.
    while (order.record.value!.id === id && phaseOf(order.record.value!) === 'finding') {
      await delay(NEXT_LOOK)
      await order.reload()
    }
    isLeaving.value = false
  }

  async function giveUp(reason: string): Promise<unknown> {
    const pressedAt = Date.now()
    if (await findsCarSoon()) return
    if (isForgotten(pressedAt)) {
      // The phone has slept. A driver may be on the way by now, the network may need a moment, and the page may be closed.
      const id = order.shareInfo.value.liveryId!
      let tries = 0
      const ask = () => inTime(() => liveryOrder({ id, showLoading: -1 }), { isQuiet: true })
      const now = await keepTrying(ask, { isWanted: () => tries++ < TRIES_AFTER_SLEEP })
      return now?.data && phaseOf(shownOrder(now.data, false)) === 'finding' ? giveUp(reason) : reload()
    }
    // Nothing was cancelled, so the search may go on and can be given up again.
    if (!(await cancel(reason))) return reload()
    success(t('order.call_callDetails.popup.cancelSuccess'))
    await leaveSearch()
  }

  /** Calls an ordinary taxi, but only once the radio call is cancelled for sure. Otherwise two taxis would come. */
  async function callInstead() {
    if (await findsCar()) return
    const isCancelled = (await cancel(CANCEL_REASON.byPassenger)) || (await reload())?.status === ORDER_STATUS.cancel
    if (isCancelled) ordinaryTaxi.open()
  }

  async function waitAgain() {
    const pressedAt = Date.now()
    const sent = requestOf(order.record.value!)
    // Nothing is cancelled if the new order couldn't be sent.
    if (taxiOrders.isOut()) return alert(t('booking.order.stillOut'))
    if (!sent) return alert(t('ride.noCar.notAgain'))
    if (await findsCar()) return
    const isCancelled = await cancel(CANCEL_REASON.expired)
    if (!isCancelled || isForgotten(pressedAt, LOST_ANSWER)) return reload()
    const next = await taxiOrders.send(() => submitOrder(requestAgain(order.record.value!, sent))).catch(rethrowBug)
    // If only the answer was lost, the page finds the new order.
    if (!next) return reload()
    noteTold(next)
    const { liveryId, orderId, telecallOrderNo } = next
    const here = () => order.follow({ liveryId, orderId, telecallOrderNo }, { withIndicator: true })
    return page.isClosed ? wayOn({ here, away: () => navigateTo(newRideUrl(next)) }) : here()
  }

  /** The order whose pick-up the passenger was asked to look at. With the next press it counts as confirmed. */
  let asked: Id | undefined
  onShow(() => (asked = undefined))
  const isSecondTap = useSecondTap()

  /** The popup hides the pick-up, and the passenger may have left it during a long search. */
  function preOrderSubmit() {
    if (isSecondTap()) return
    const { orderId, address, createTime } = order.record.value!
    const isLong = Date.now() - strToDate(createTime).getTime() > LONG_SEARCH
    if (!isLong || asked === orderId) return send(waitAgain)
    asked = orderId
    alert(t('booking.plan.pickupUnsure', { place: address }))
  }

  return {
    isLeaving: readonly(isLeaving),
    cancelCarOrder: (reason: string) => send(() => giveUp(reason)),
    callInstead: () => send(callInstead),
    preOrderSubmit,
  }
}
