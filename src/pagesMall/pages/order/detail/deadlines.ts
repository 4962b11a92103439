import type { AppConfig } from '@/common/api/config'
import type { MaterialSaleOrder } from '@/common/api/mall'
import { deadlineOf } from '@/common/time/date'
import { isPointsOrder } from '@/features/mall/order'
import { USUAL_MINUTES } from '@/features/payment/usualMinutes'

const DAY = 86_400_000

/**
 * The moment until which an order can be paid. All moments here are in milliseconds, and NaN if a time or a setting is
 * missing.
 */
export function payDeadline(order: MaterialSaleOrder, config?: Partial<AppConfig>): number {
  if (!config) return NaN
  const minutes = isPointsOrder(order) ? config.pointsMallSaleOrderCloseTime : config.saleOrderCloseTime
  return deadlineOf(order.createTime, Number(minutes) || USUAL_MINUTES)
}

export const daysAfter = (time = '', days = '') => deadlineOf(time, 0) + Number.parseFloat(days) * DAY
