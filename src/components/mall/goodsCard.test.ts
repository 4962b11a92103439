/*
 * Checks the price and the sold count of a goods card on rows that hold little more than the
 * fields of the case.
 */
import { expect, it } from 'vitest'
import type { MaterialSaleRow } from '@/common/api/mall'
import { priceOf, soldOf } from './goodsCard'

const row = (fields: Partial<MaterialSaleRow>) =>
  ({ salePrice: 25.5, usableCouponFlag: 0, ...fields }) as MaterialSaleRow

// Without the coupon flag a `couponPrice` is ignored, and the price stays a number without
// `cents`.
it.each([
  [{ couponPrice: 20 }, { whole: 25.5 }],
  [
    { usableCouponFlag: '1', couponPrice: 25 },
    { whole: '25', cents: '.00' },
  ],
  [{ usableCouponFlag: 1 }, { whole: '0', cents: '.00' }],
])('the price of %j', (fields, price) => expect(priceOf(row(fields))).toEqual(price))

// 250 + 3 gives 253, which shows as "200+" unless the type is 1. A `showSaleNumber` of 0 counts as
// missing, but 99 replaces the sum.
it.each([
  [{ saleNumber: '250', changeThreshold: 3 }, '', '200+'],
  [{ saleNumber: '250', changeThreshold: 3, showSaleNumber: 0 }, '1', 253],
  [{ saleNumber: 250, showSaleNumber: 99 }, '', 99],
  [{}, '', 0],
  [{ saleNumber: 5, isStartBack: true }, '', null],
  [{ saleNumber: 5, isStartBack: true, isEndBack: true }, '', 5],
])('the sold count of %j', (fields, type, sold) => expect(soldOf(row(fields), type)).toBe(sold))
