import type { AppConfig } from '@/common/api/config'
import type { MaterialSaleOrder } from '@/common/api/mall'
import { deadlineOf } from '@/common/util/date'
import { isPointsOrder } from '@/features/mall/order'
import { USUAL_MINUTES } from '@/features/payment/usualMinutes'

const DAY = 86_400_000

/** Moments in milliseconds; NaN where a time or a setting isn't known. */
export function payDeadline(order: MaterialSaleOrder, config?: Partial<AppConfig>): number {
  if (!config) return NaN
  const minutes = isPointsOrder(order) ? config.pointsMallSaleOrderCloseTime : config.saleOrderCloseTime
  return deadlineOf(order.createTime, Number(minutes) || USUAL_MINUTES)
}

export const daysAfter = (time = '', days = '') => deadlineOf(time, 0) + Number.parseFloat(days) * DAY
