import type { UnfinishedOrder } from '@/common/api/order'
import { isTaxi } from '@/features/ride/kinds'
import { ORDINARY_TAXI, type Reminder, reminderOf } from '@/features/travel/order/unfinishedOrders'

/** The reminder on the home tab: only the first order counts, but orders of every business. */
export function homeReminder([first]: readonly UnfinishedOrder[]): Reminder | null {
  if (!first) return null
  const { id, orderNo, appEname } = first
  const orderType = Number(first.orderType)
  if (isTaxi(orderType) || orderType === ORDINARY_TAXI) return reminderOf(first)
  return { isUnpaid: false, info: { orderType, orderId: id, orderNo, appEname } }
}
