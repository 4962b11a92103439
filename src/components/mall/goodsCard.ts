import type { Value } from '@/common/api/call'
import type { MaterialSaleRow } from '@/common/api/mall'
import { showSaleNumber, twoDecimals } from '@/common/util/number'

const FULL_COUNTS = 1
const integerOf = (value?: Value) => parseInt(String(value)) || 0

/** Only a price after coupon has `cents`, which are written smaller. */
export function priceOf({ usableCouponFlag, couponPrice, salePrice }: MaterialSaleRow): {
  whole: Value
  cents?: string
} {
  if (Number(usableCouponFlag) !== 1) return { whole: salePrice }
  const [whole, cents] = twoDecimals(couponPrice || 0).split('.')
  return { whole: whole!, cents: `.${cents}` }
}

/** Nothing before the sale has begun. */
export function soldOf(row: MaterialSaleRow, saleNumType?: Value): Value | null {
  if (row.isStartBack && !row.isEndBack) return null
  const count = Number(row.showSaleNumber) || integerOf(row.saleNumber) + integerOf(row.changeThreshold)
  return Number(saleNumType) === FULL_COUNTS ? count : showSaleNumber(count)
}
