import type { UnfinishedOrder } from '@/common/api/order'
import { ORDINARY_TAXI, type Reminder, reminderOf } from '@/features/travel/order/unfinishedOrders'

const RADIO_CALLS = [1, 2, 3]

/** The home tab reminds of the first order only, and of orders of every business. */
export function homeReminder([first]: readonly UnfinishedOrder[]): Reminder | null {
  if (!first) return null
  const { id, orderNo, appEname } = first
  const orderType = Number(first.orderType)
  if ([...RADIO_CALLS, ORDINARY_TAXI].includes(orderType)) return reminderOf(first)
  return { isUnpaid: false, info: { orderType, orderId: id, orderNo, appEname } }
}
