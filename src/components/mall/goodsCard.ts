import type { Value } from '@/common/api/call'
import type { MaterialSaleRow } from '@/common/api/mall'
import { isOn } from '@/common/text/codes'
import { showSaleNumber } from '@/common/text/number'
import { amountText, countOf } from '@/features/mall/price'

const FULL_COUNTS = 1

/** The price on a card. Only a price after a coupon has `cents`, which are written smaller. */
export function priceOf({ usableCouponFlag, couponPrice, salePrice }: MaterialSaleRow): {
  whole: Value
  cents?: string
} {
  if (!isOn(usableCouponFlag)) return { whole: salePrice }
  const [whole, cents] = amountText(couponPrice).split('.')
  return { whole: whole!, cents: `.${cents}` }
}

/** The number of sold pieces; nothing before the sale begins. */
export function soldOf(row: MaterialSaleRow, saleNumType?: Value): Value | null {
  if (row.isStartBack && !row.isEndBack) return null
  const count = Number(row.showSaleNumber) || countOf(row.saleNumber) + countOf(row.changeThreshold)
  return Number(saleNumType) === FULL_COUNTS ? count : showSaleNumber(count)
}
