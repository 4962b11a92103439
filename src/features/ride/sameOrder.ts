import type { LiveryOrder, LiveryOrderRequest } from '@/common/api/taxi'
import { strToDate } from '@/common/time/date'
import { KIND } from './kinds'
import { hasDropOff } from './states'

export type Wanted = Partial<LiveryOrder | LiveryOrderRequest>

const PICKUP = ['lat', 'lon'] as const
const DROP_OFF = ['toLat', 'toLon'] as const
/** About a metre: the back end may round what it was sent. */
const ROUNDING = 0.00001
const MINUTE = 60_000
/** Milliseconds by which the phone's clock and the back end's may differ. */
const CLOCKS_APART = 5 * MINUTE

const riderOf = (wanted: Wanted) => ('infoParam' in wanted ? wanted.infoParam : (wanted as LiveryOrder).liveryInfo)

function isSameTime(order: LiveryOrder, wanted: Wanted): boolean {
  if (Number(order.orderType) === KIND.now) return true
  const apart = strToDate(order.useTime).getTime() - strToDate(wanted.useTime).getTime()
  // An airport pick-up may count from the landing, or from the minutes after it.
  const afterLanding = 'fightParam' in wanted ? Number(wanted.fightParam?.afterArrTime ?? 0) * MINUTE : 0
  return [0, afterLanding].some((expected) => Math.abs(apart - expected) < MINUTE)
}

/** Compares type, places and time. If no drop-off was chosen, the order's record may have no place for it. */
export const isSameWay = (order: LiveryOrder, wanted: Wanted): boolean =>
  Number(wanted.orderType) === Number(order.orderType) &&
  hasDropOff(wanted) === hasDropOff(order) &&
  [...PICKUP, ...(hasDropOff(order) ? DROP_OFF : [])].every(
    (name) => Math.abs(Number(wanted[name]) - Number(order[name])) <= ROUNDING,
  ) &&
  isSameTime(order, wanted)

/** Compares the passengers' phone numbers. The record may name no passenger if the caller rides. */
export function isSameRider(order: LiveryOrder, wanted: Wanted): boolean {
  const phone = order.liveryInfo?.passengerPhone
  return !phone || String(riderOf(wanted)?.passengerPhone) === String(phone)
}

/** Whether an order is the wanted one: its type, places, time and passenger agree, as far as the record tells them. */
export const isSameOrder = (order: LiveryOrder, wanted: Wanted): boolean =>
  isSameWay(order, wanted) && isSameRider(order, wanted)

/**
 * Whether a similar order was called long before the wanted one was sent. Only a record that leaves something out is
 * checked by its time, because the phone's clock may be wrong.
 */
export function isOlder(order: LiveryOrder, sentAt: number): boolean {
  const tellsAll = hasDropOff(order) && Boolean(order.liveryInfo?.passengerPhone)
  return !tellsAll && Boolean(order.createTime) && strToDate(order.createTime).getTime() < sentAt - CLOCKS_APART
}
