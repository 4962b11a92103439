import type { LiveryOrder, LiveryOrderRequest } from '@/common/api/taxi'
import { strToDate } from '@/common/util/date'
import { KIND } from './kinds'

export type Wanted = Partial<LiveryOrder | LiveryOrderRequest>

const DEGREES = ['lat', 'lon', 'toLat', 'toLon'] as const
/** About a metre: the back end may round what it was sent. */
const ROUNDING = 0.00001
const MINUTE = 60_000

const riderOf = (wanted: Wanted) => ('infoParam' in wanted ? wanted.infoParam : (wanted as LiveryOrder).liveryInfo)

function isSameTime(order: LiveryOrder, wanted: Wanted): boolean {
  if (Number(order.orderType) === KIND.now) return true
  const apart = strToDate(order.useTime).getTime() - strToDate(wanted.useTime).getTime()
  // An airport pick-up may count from the landing, or from the minutes after it.
  const afterLanding = 'fightParam' in wanted ? Number(wanted.fightParam?.afterArrTime ?? 0) * MINUTE : 0
  return [0, afterLanding].some((expected) => Math.abs(apart - expected) < MINUTE)
}

export const isSameWay = (order: LiveryOrder, wanted: Wanted): boolean =>
  Number(wanted.orderType) === Number(order.orderType) &&
  DEGREES.every((name) => Math.abs(Number(wanted[name]) - Number(order[name])) <= ROUNDING) &&
  isSameTime(order, wanted)

export const isSameRider = (order: LiveryOrder, wanted: Wanted): boolean =>
  String(riderOf(wanted)?.passengerPhone) === String(order.liveryInfo?.passengerPhone)

/** Whether an order is the wanted one: type, places, time and rider agree. */
export const isSameOrder = (order: LiveryOrder, wanted: Wanted): boolean =>
  isSameWay(order, wanted) && isSameRider(order, wanted)
