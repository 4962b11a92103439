import type { ExpressOrder, ExpressStation } from '@/common/api/coach'
import { HM_ORDER_STATUS as STATUS } from '@/common/const/order'
import { ROUND_TRIP } from '@/features/coach/journey'

const TO_BE_RIDDEN: number[] = [STATUS.toBeUsed, STATUS.inProgress]
const WITHOUT_TICKETS: number[] = [STATUS.pendingPayment, STATUS.canceled, STATUS.completed, STATUS.refunded]

/** summary: all passengers in one line. tickets: a line for each kind of passenger, with a link to the tickets. */
export type PassengerLines = 'summary' | 'tickets' | 'none'

function passengerLinesOf(status: number, isRoundTrip: boolean, isLast: boolean): PassengerLines {
  if (WITHOUT_TICKETS.includes(status)) return 'summary'
  return isLast && (isRoundTrip || TO_BE_RIDDEN.includes(status)) ? 'tickets' : 'none'
}

/**
 * The contents of an order's page. A leg that is missing in the record is left out, and its tickets stand under the
 * other one.
 */
export function tripOf(order: ExpressOrder) {
  const status = Number(order.status)
  const isRoundTrip = Number(order.orderType) === ROUND_TRIP
  const known = (order.expressInfoList ?? []).slice(0, isRoundTrip ? 2 : 1).filter(Boolean)
  const legs = known.length > 0 ? known : [undefined]
  return {
    status,
    legs: legs.map((leg, place) => ({
      leg,
      passengers: passengerLinesOf(status, isRoundTrip, place === legs.length - 1),
    })),
    hasAdvice: status !== STATUS.canceled,
    hasFacts: !TO_BE_RIDDEN.includes(status),
    wasPaid: status !== STATUS.pendingPayment && status !== STATUS.canceled,
    wasRefunded: status === STATUS.refunded,
  }
}

/** The order is paid, but its tickets haven't come yet. */
export const isIssuing = ({ status, expressTicketList }: ExpressOrder) =>
  TO_BE_RIDDEN.includes(Number(status)) && !expressTicketList?.length

/** The stations of the order's legs, in the order of the operator's list. */
export function stationsOf(order: ExpressOrder, stations: ExpressStation[] = []): ExpressStation[] {
  const codes = (order.expressInfoList ?? []).flatMap((leg) => (leg ? [leg.downStationCode, leg.upStationCode] : []))
  return stations.filter(({ stationCode }) => codes.includes(stationCode))
}

export function ticketKindOf(type: number | string | undefined): string {
  if (Number(type) === 1) return 'order.general_expressLine.oneWay'
  return Number(type) === 2 ? 'order.general_expressLine.go' : 'order.general_expressLine.return'
}
