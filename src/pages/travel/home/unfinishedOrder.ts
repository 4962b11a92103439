import type { UnfinishedOrder } from '@/common/api/order'
import { isTaxi } from '@/features/ride/kinds'
import { ORDINARY_TAXI, type Reminder, reminderOf } from '@/features/travel/order/unfinishedOrders'

/** The reminder of an order on the home tab, which reminds of orders of every business. */
export function homeReminderOf(order: UnfinishedOrder): Reminder | null {
  const { id, orderNo, appEname } = order
  const orderType = Number(order.orderType)
  if (isTaxi(orderType) || orderType === ORDINARY_TAXI) return reminderOf(order)
  return { isUnpaid: false, info: { orderType, orderId: id, orderNo, appEname } }
}
