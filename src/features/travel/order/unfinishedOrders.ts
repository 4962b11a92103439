import type { Id } from '@/common/api/call'
import type { UnfinishedOrder } from '@/common/api/order'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { KIND, isTaxi } from '@/features/ride/kinds'

/** The ids of an order: a radio call's three for the ride page, or those of another service. */
export type OrderInfo =
  | { orderType: number; liveryId: Id; orderId?: Id; telecallOrderNo: string }
  | { orderType: number; orderId?: Id; orderNo?: string; appEname?: string }
export type Reminder = { isUnpaid: boolean; info: OrderInfo }

export const ORDINARY_TAXI = 8
const ORDINARY_UNPAID = 40
const UNDER_WAY: number[] = [ORDER_STATUS.submitSuccess, ORDER_STATUS.receiving, ORDER_STATUS.underway]

/** The reminder of an order. Nothing if the order's state needs no attention. */
export function reminderOf(order: UnfinishedOrder): Reminder | null {
  const { orderId, detail, id, orderNo, appEname } = order
  const [orderType, status] = [Number(order.orderType), Number(order.status)]
  if (orderType === ORDINARY_TAXI)
    return { isUnpaid: status === ORDINARY_UNPAID, info: { orderType, orderId: id, orderNo, appEname } }
  const isUnpaid = status === ORDER_STATUS.unpaid
  if (!detail || !(isUnpaid || UNDER_WAY.includes(status))) return null
  return {
    isUnpaid,
    info: { orderType, liveryId: detail.id, orderId, telecallOrderNo: detail.telecallOrderNo },
  }
}

/** A taxi for later that the operator hasn't confirmed yet. */
const isNewBooking = ({ orderType, status }: UnfinishedOrder) =>
  isTaxi(orderType) && Number(orderType) !== KIND.now && Number(status) === ORDER_STATUS.submitSuccess

/**
 * The reminder of the first order that needs attention. A new booking comes last, since the back end may list it before
 * the taxi that is on its way. A confirmed booking needs no reminder.
 */
export function firstReminder(orders: readonly UnfinishedOrder[], remindOf = reminderOf): Reminder | null {
  const newBookingsLast = orders.toSorted((one, other) => Number(isNewBooking(one)) - Number(isNewBooking(other)))
  return newBookingsLast.map(remindOf).find(Boolean) ?? null
}
