import { ORDER_STATUS } from '@/common/const/rideStatus'
import { type RideAction, offeredOf } from '@/features/ride/contact'
import { KIND } from '@/features/ride/kinds'
import { type RideInfo, canCancel, isJustSubmitted } from '@/features/ride/states'

const { appointmentSuccess, appointmentFail, orderSent, closed } = ORDER_STATUS

/** A message of the back end, in the only language in which it comes. */
const HOLDS_A_BOOKING = '您当前已有预约，请预约其他时段'

export type BookingHeader = 'departure' | 'waitlisted' | 'failed' | 'cancelled'

const HEADERS: Record<number, BookingHeader> = {
  [appointmentSuccess]: 'waitlisted',
  [appointmentFail]: 'failed',
  [closed]: 'cancelled',
}
const WITH_SERVICE: number[] = [appointmentSuccess, orderSent, appointmentFail]

/** The header of a booking until its ride begins. An airport pick-up has none until the operator has answered. */
export function headerOf({ orderType, status }: RideInfo): BookingHeader | undefined {
  const isAnswered = orderType === KIND.airport && !isJustSubmitted(status)
  return HEADERS[status] ?? (orderType === KIND.booked || isAnswered ? 'departure' : undefined)
}

/** The buttons of a booking. A friend who follows it has none. */
export const bookingActions = (info: RideInfo): RideAction[] =>
  offeredOf({
    customer_service: !info.isShare && WITH_SERVICE.includes(info.status),
    cancel_order: canCancel(info, 'ridePage'),
  })

export const failureTip = ({ remark }: RideInfo) =>
  remark === HOLDS_A_BOOKING ? 'order.allState.appointmentFailTip2' : 'order.allState.appointmentFailTip'

/** The last digits of the rider's phone number, if the ride was booked for somebody else. */
export const riderTail = ({ liveryInfo }: RideInfo): string | undefined =>
  Number(liveryInfo.isCallOther) === 1 ? String(liveryInfo.passengerPhone ?? '').slice(-4) : undefined
