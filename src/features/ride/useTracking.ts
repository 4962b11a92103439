import { type Ref, computed, shallowReadonly, shallowRef, watch } from 'vue'
import type { AppConfig } from '@/common/api/config'
import { type DispatchOrderStatus, tolvikOrderStatus } from '@/common/api/dispatch'
import { type Ask, usePolling } from '@/common/loading/usePolling'
import type { Point } from '@/map/types'
import { onShow } from '@/shell/lifecycle'
import { DISPATCH_ENDED, momentOfDigits, otherTripOf, statusInterval, successorOf } from './dispatch'
import { pointAt } from './drivingRoute'
import { isNewState, isOnTheRoad, isPickingUp, phaseOf } from './states'
import type { Order } from './useOrder'

/**
 * Milliseconds. If the dispatch's first answer comes so long after the order was asked for, the order is loaded again.
 */
const LATE = 2000

type Car = { position: Point; direction: number }

function carIn({ gpsData: gps }: DispatchOrderStatus): Car | undefined {
  if (!gps || !Number(gps.lon) || !Number(gps.lat)) return undefined
  return { position: pointAt(gps.lat, gps.lon), direction: Number(gps.direction) || 0 }
}

/** Follows the car that has taken the order, and loads the order again whenever the dispatch has news. */
export function useTracking(order: Order, appConfig: Readonly<Ref<AppConfig>>) {
  const { record, telecallOrderNo } = order
  const status = computed(() => record.value?.status)
  /** The dispatch's last answer about the order that the page shows. */
  const answer = shallowRef<DispatchOrderStatus>()
  /**
   * When the driver arrived. The dispatch stops telling this when the passenger boards, a little before the order's
   * state changes.
   */
  const arriveTime = shallowRef<string>()
  /** The last known position of the car, which has none in a tunnel. */
  const car = shallowRef<Car>()
  let lastStatus: number | undefined

  async function askForCar(ask: Ask): Promise<boolean> {
    const { data } = await ask(() => tolvikOrderStatus({ orderId: telecallOrderNo.value }))
    if (!data) return true
    const newStatus = Number(data.newStatus)
    const hasEnded = newStatus === DISPATCH_ENDED
    const isNews = lastStatus === undefined ? hasEnded || order.age() > LATE : newStatus !== lastStatus
    lastStatus = newStatus

    const next = successorOf(data)
    if (next && next.telecallOrderNo !== telecallOrderNo.value) {
      void order.follow(next)
      return true
    }
    answer.value = data
    arriveTime.value = data.driverArriveTime || arriveTime.value
    car.value = carIn(data) ?? car.value
    // The order may be older than the dispatch's news, so the ride has ended only when both say so.
    const isLagging = hasEnded && isOnTheRoad(status.value) && !isNewState(status.value)
    if (isNews) void order.reload()
    else if (isLagging) order.refresh()
    return !hasEnded || isLagging
  }

  const poll = usePolling(askForCar, {
    interval: () => statusInterval(status.value, appConfig.value),
    whileHidden: true,
  })

  function askNow() {
    if (!record.value) return
    const phase = phaseOf(record.value)
    if (phase === 'tracking' || (phase === 'final' && poll.isPolling.value)) poll.start()
    else poll.stop()
  }
  watch([status, () => record.value?.id], ([, id], [, earlierId]) => {
    if (id !== earlierId) answer.value = car.value = undefined
    askNow()
  })
  watch(record, () => (arriveTime.value = answer.value?.driverArriveTime))
  // Drops an answer about the earlier order that is still on its way.
  watch(telecallOrderNo, () => poll.isPolling.value && poll.start({ isLater: true }), { flush: 'sync' })
  onShow(askNow)

  return {
    answer: shallowReadonly(answer),
    car: shallowReadonly(car),
    otherTrip: computed(() => otherTripOf(answer.value)),
    /** When the driver reached the pick-up; nothing before that, and after the passenger has boarded. */
    arrivedAt: computed(() => (isPickingUp(status.value) ? momentOfDigits(arriveTime.value) : undefined)),
  }
}

export type Tracking = ReturnType<typeof useTracking>
