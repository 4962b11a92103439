import { computed, ref, shallowReadonly, shallowRef } from 'vue'
import { liveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import type { TransportFailure } from '@/common/request'
import { type Ask, usePolling } from '@/common/use/usePolling'
import { hideLoading, showLoading } from '@/common/util/toast'
import { wait } from '@/common/util/wait'
import { onHide, usePage } from '@/shell/lifecycle'
import { pageUrl, readdress } from '@/shell/navigation'
import { ARRIVAL } from './arrival'
import { findSentAnew, isInDoubt, noteSeen } from './doubt'
import { type CallDetailsInfo, RIDE_PAGE } from './link'
import { type RideInfo, isOnTheRoad, phaseOf, shownOrder } from './states'
import { findSuccessor, mayGoOn } from './successor'

/** The dispatch says nothing of an order that the office ends during the search, and tells each news of a car only once. */
const WITHOUT_NEWS = 30_000
const NEXT_TRY = 2000
const LATEST_TRY = 15_000
const SHORT_PATIENCE = 3000
/** Who is told that a ride is cancelled calls another taxi: so many tries wait for the dispatch to confirm it. */
const DOUBTING_TRIES = 3
/** The page itself says that there is nothing to show. */
const NO_ORDER: TransportFailure = { errMsg: 'request:fail no order', statusCode: 404 }
const NO_ANSWER: TransportFailure = { errMsg: 'request:fail timeout' }

/** The order that the page follows. One load at a time counts, the newest, and it is tried until it succeeds. */
export function useOrder(link: CallDetailsInfo) {
  const page = usePage()
  /** The page's record, with the ids of the order that it follows now. */
  const shareInfo = shallowRef(link)
  const record = shallowRef<RideInfo>()
  const failures = ref(0)
  /** A new order that was sent before the page opened, or just now, has arrived soon after that, or never will. */
  let awaitedFrom = Date.now()
  let askedAt = 0
  let isLoading = false
  let mayBeResubmitted = false
  /** The order is cancelled, and the dispatch hasn't told whether the ride goes on as another. */
  let isSuccessorUnknown = false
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

  /** Who waits on has the order cancelled and sent anew. The app may have been closed before it knew of the new one. */
  const mayBeSentAnew = (order: RideInfo) =>
    order.status === ORDER_STATUS.cancel &&
    !mayGoOn(order) &&
    !link.isShare &&
    !link.historyOrder &&
    Date.now() - awaitedFrom < ARRIVAL &&
    isInDoubt()

  /** Waits for the dispatch only so long: the passenger wants to know where the ride stands. */
  async function successor(order: RideInfo, ask: Ask) {
    isSuccessorUnknown = false
    if (!mayGoOn(order) || link.historyOrder) return
    const asking = findSuccessor(order, ask).then(
      (next) => ({ next }),
      () => undefined,
    )
    const answer = await Promise.race([asking, wait(SHORT_PATIENCE)])
    // A try that was given up in the meantime ends here.
    await ask(async () => {})
    isSuccessorUnknown = !answer
    if (isSuccessorUnknown && record.value?.status !== order.status && failures.value < DOUBTING_TRIES) throw NO_ANSWER
    return answer?.next
  }

  async function load(ask: Ask): Promise<boolean> {
    const id = shareInfo.value.liveryId!
    const begin = Date.now()
    const answer = await ask(() => liveryOrder({ id, historyOrder: Number(link.historyOrder) }))
    if (!answer.data) throw NO_ORDER
    const order = shownOrder(answer.data, Boolean(link.isShare))
    const isSought = mayBeResubmitted || mayBeSentAnew(order)
    const next = await (isSought ? findSentAnew(order, ask) : successor(order, ask))
    mayBeResubmitted = false
    if (next) {
      void follow(next)
      return true
    }

    const telecallOrderNo = order.telecallOrderNo || shareInfo.value.telecallOrderNo
    shareInfo.value = { ...shareInfo.value, orderId: order.orderId, telecallOrderNo }
    askedAt = begin
    record.value = order
    failures.value = 0
    isLoading = false
    settle(order)
    // A bank may book a payment after the passenger has left the cashier.
    if (order.status === ORDER_STATUS.unpaid) return page.visible.value
    const isUnderWay = ['finding', 'booked'].includes(phaseOf(order)) || isOnTheRoad(order.status)
    if (isUnderWay && !order.isShare) noteSeen(order)
    return isSuccessorUnknown || isUnderWay || mayBeSentAnew(order)
  }

  /** Resolves with the order, or with nothing when the first try fails. The indicator is for loads that the passenger causes. */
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

  /** The ride goes on as another order, also after the page has been opened anew by its address. */
  function follow(ids: CallDetailsInfo, options?: { withIndicator: boolean }) {
    shareInfo.value = { ...shareInfo.value, ...ids }
    if (!page.isClosed) readdress(page, pageUrl(RIDE_PAGE, { ...page.query, info: JSON.stringify(shareInfo.value) }))
    return reload(options)
  }

  return {
    shareInfo: shallowReadonly(shareInfo),
    /** As the back end told it last. */
    record: shallowReadonly(record),
    telecallOrderNo: computed(() => shareInfo.value.telecallOrderNo ?? ''),
    hasFailed: computed(() => failures.value > 0 || !shareInfo.value.liveryId),
    /** Milliseconds in which anything may have happened to the order that is shown. */
    age: () => Date.now() - askedAt,
    reload,
    /** A submission that has failed may have lost only its answer: the ride then goes on as the new order. */
    reloadAfterSubmission() {
      mayBeResubmitted = true
      awaitedFrom = Date.now()
      return reload({ withIndicator: true })
    },
    /** For what hears the same news again and again: a load that is on its way is left to end. */
    refresh: () => void (isLoading || reload()),
    follow,
  }
}

export type Order = ReturnType<typeof useOrder>
