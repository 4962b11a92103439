import { computed, ref, shallowReadonly, shallowRef } from 'vue'
import { liveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { type Ask, usePolling } from '@/common/loading/usePolling'
import type { TransportFailure } from '@/common/request'
import { hideLoading, showLoading } from '@/common/showing/toast'
import { wait } from '@/common/time/wait'
import { onHide, usePage } from '@/shell/lifecycle'
import { pageUrl, readdress } from '@/shell/navigation'
import { findLost, idsOf, isInDoubt, mayArrive, noteTold } from './doubt'
import { type CallDetailsInfo, RIDE_PAGE, isTimeOver } from './link'
import { noteTaxi } from './served'
import { type RideInfo, isNewState, isOnTheRoad, phaseOf, shownOrder } from './states'
import { findSuccessor, mayGoOn } from './successor'

/**
 * Milliseconds after which the order is loaded without news. The dispatch says nothing when the office ends an order
 * during the search, and reports each change of the car only once.
 */
const WITHOUT_NEWS = 30_000
const NEXT_TRY = 2000
const LATEST_TRY = 15_000
const SHORT_PATIENCE = 3000
/**
 * The number of times that the page asks whether a ride of today goes on before it shows it as cancelled. A passenger who
 * reads that calls another taxi.
 */
const DOUBTING_TRIES = 3
/** The failure for a link whose order the back end doesn't know. The page itself shows that. */
const UNKNOWN_ORDER: TransportFailure = { errMsg: 'request:fail no order', statusCode: 404 }
const NO_ANSWER: TransportFailure = { errMsg: 'request:fail timeout' }

/** The order that the page follows. Only the newest load counts, and it is tried again until it succeeds. */
export function useOrder(link: CallDetailsInfo) {
  const page = usePage()
  /** The page's record, with the ids of the order that the page follows now. */
  const shareInfo = shallowRef(link)
  const record = shallowRef<RideInfo>()
  const failures = ref(0)
  let askedAt = 0
  let isLoading = false
  /** The order is cancelled, and the dispatch hasn't said yet whether the ride goes on as another one. */
  let isSuccessorUnknown = false
  /** The number of times that the page has looked in vain for the order that was sent in place of a cancelled one. */
  let looks = 0
  let waiting: ((order?: RideInfo) => void)[] = []
  let showsIndicator = false

  const loads = usePolling(load, {
    interval() {
      if (failures.value) return Math.min(LATEST_TRY, failures.value * NEXT_TRY)
      return record.value && mayBeSentAnew(record.value) ? NEXT_TRY : WITHOUT_NEWS
    },
    whileHidden: true,
    onFailure() {
      failures.value++
      settle()
    },
  })

  function dropIndicator() {
    if (showsIndicator) hideLoading()
    showsIndicator = false
  }
  onHide(dropIndicator)

  function settle(order?: RideInfo) {
    dropIndicator()
    for (const tell of waiting) tell(order)
    waiting = []
  }

  /**
   * Whether the cancelled order may have been sent again. When the passenger goes on waiting, the app cancels the order
   * and sends a new one. Its answer may be lost, or the app may have been closed before.
   */
  const mayBeSentAnew = (order: RideInfo) =>
    order.status === ORDER_STATUS.cancel && !mayGoOn(order) && !link.isShare && !link.historyOrder && isInDoubt(order)

  /**
   * Asks the dispatch for the order that follows, but not for long, since the passenger wants to see the ride's state.
   */
  async function successor(order: RideInfo, ask: Ask) {
    isSuccessorUnknown = false
    if (!mayGoOn(order) || link.historyOrder) return
    const asking = findSuccessor(order, ask).then(
      (next) => ({ next }),
      () => undefined,
    )
    const answer = await Promise.race([asking, wait(SHORT_PATIENCE)])
    // Ends here if the try was given up meanwhile.
    await ask(async () => {})
    isSuccessorUnknown = !answer
    const isNews = record.value?.status !== order.status && !isTimeOver(order.useTime)
    if (isSuccessorUnknown && isNews && failures.value < DOUBTING_TRIES) throw NO_ANSWER
    return answer?.next
  }

  async function load(ask: Ask): Promise<boolean> {
    const id = shareInfo.value.liveryId!
    const begin = Date.now()
    const answer = await ask(() => liveryOrder({ id, historyOrder: Number(link.historyOrder) }))
    if (!answer.data) throw UNKNOWN_ORDER
    const order = shownOrder(answer.data, Boolean(link.isShare))
    // The passenger learns that this search has ended, while the page goes on looking for the next one.
    if (mayBeSentAnew(order) && looks++ >= DOUBTING_TRIES) record.value = order
    const sentAnew = mayBeSentAnew(order) && (await findLost(ask))
    const next = sentAnew ? idsOf(sentAnew) : await successor(order, ask)
    if (next) {
      void follow(next)
      return true
    }

    const telecallOrderNo = order.telecallOrderNo || shareInfo.value.telecallOrderNo
    shareInfo.value = { ...shareInfo.value, orderId: order.orderId, telecallOrderNo }
    askedAt = begin
    noteTaxi(order)
    record.value = order
    failures.value = 0
    looks = 0
    isLoading = false
    settle(order)
    const isUnderWay = ['finding', 'booked'].includes(phaseOf(order)) || isOnTheRoad(order.status)
    if (isUnderWay && !order.isShare) noteTold(order)
    // A bank may book a payment after the passenger has left the cashier, and a new state may be a last one.
    if (order.status === ORDER_STATUS.unpaid || isNewState(order.status)) return page.visible.value
    return isSuccessorUnknown || isUnderWay || (mayBeSentAnew(order) && mayArrive())
  }

  /**
   * Loads the order. Resolves with it, or with nothing if the first try fails. The indicator is for loads that the
   * passenger has caused.
   */
  function reload({ withIndicator = false } = {}): Promise<RideInfo | undefined> {
    if (!shareInfo.value.liveryId || page.isClosed) return Promise.resolve(undefined)
    if (withIndicator && page.visible.value) {
      showsIndicator = true
      showLoading()
    }
    isLoading = true
    loads.start()
    return new Promise((resolve) => waiting.push(resolve))
  }

  /** Goes on with another order of the same ride, and keeps that in the page's address. */
  function follow(ids: CallDetailsInfo, options?: { withIndicator: boolean }) {
    shareInfo.value = { ...shareInfo.value, ...ids }
    if (!page.isClosed) readdress(page, pageUrl(RIDE_PAGE, { ...page.query, info: JSON.stringify(shareInfo.value) }))
    return reload(options)
  }

  return {
    shareInfo: shallowReadonly(shareInfo),
    /** The order as the back end last reported it. */
    record: shallowReadonly(record),
    telecallOrderNo: computed(() => shareInfo.value.telecallOrderNo ?? ''),
    hasFailed: computed(() => failures.value > 0 || !shareInfo.value.liveryId),
    /** Milliseconds since the shown order was asked for. Anything may have happened since. */
    age: () => Date.now() - askedAt,
    reload,
    /** Loads the order unless a load is on its way already. Used by callers that hear the same news again and again. */
    refresh: () => void (isLoading || reload()),
    follow,
  }
}

export type Order = ReturnType<typeof useOrder>
