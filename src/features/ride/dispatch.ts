import type { AppConfig } from '@/common/api/config'
import type { DispatchOrderStatus, DispatchSearchResult } from '@/common/api/dispatch'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { strToDate } from '@/common/time/date'
import type { CallDetailsInfo } from './link'
import { isPickingUp } from './states'

export const DISPATCH_ENDED = 2
const REASSIGNED = 11
const TAKEN = [2, 4]
const LINED_UP = 6
const USUAL_INTERVAL = 5

type Search = DispatchSearchResult | null | undefined

const hasCarIn = (result: Search, states: number[]) =>
  states.includes(Number(result?.status)) && Boolean(result?.carList?.length)
export const isTaken = (result: Search) => hasCarIn(result, TAKEN)
/** Whether the car is an ordinary taxi, whose service has taken the order over. */
export const isOrdinaryTaxi = (result: Search) => isTaken(result) && result?.orderType !== 'CALL'
/** Whether the dispatch names a car. For a booking a candidate is enough. */
export const namesCar = (result: Search) => hasCarIn(result, [...TAKEN, LINED_UP])

/** The moment in the dispatch's fourteen digits, from year to second. Nothing for any other value. */
export function momentOfDigits(digits: unknown): number | undefined {
  const parts = /^(\d{4})(\d\d)(\d\d)(\d\d)(\d\d)(\d\d)$/.exec(String(digits))?.slice(1)
  return parts && strToDate(parts.join('-')).getTime()
}

/** The ids under which a ride goes on after it was handed to another car. */
export function successorOf(answer: DispatchOrderStatus | null | undefined): CallDetailsInfo | undefined {
  if (Number(answer?.newStatus) !== REASSIGNED || !answer?.newOrderId || !answer.newLiveryOrderId) return
  return { liveryId: answer.newLiveryOrderId, telecallOrderNo: answer.newOrderId }
}

/** The milliseconds between two questions for the car. */
export function statusInterval(status: number | undefined, { goToPassengerTime, goToDestTime }: AppConfig): number {
  const configured = isPickingUp(status) ? goToPassengerTime : status === ORDER_STATUS.underway ? goToDestTime : 0
  const seconds = Math.trunc(Number(configured))
  return 1000 * (seconds > 0 ? seconds : USUAL_INTERVAL)
}

/** Whether the driver has to finish another trip first. "unknown" if the dispatch doesn't say. */
export type OtherTrip = 'none' | 'running' | 'over' | 'unknown'

export function otherTripOf(answer?: DispatchOrderStatus): OtherTrip {
  if (!answer || Number(answer.isPreOrder) === 0) return 'none'
  if (Number(answer.isPreOrder) !== 1) return 'unknown'
  return (['running', 'over'] as const)[Number(answer.preOrderIsOver)] ?? 'unknown'
}
