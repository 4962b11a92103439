import type { Id, Value } from '@/common/api/call'
import { twoDecimals } from '@/common/text/number'
import { amountAfter } from './channels'

/** The coupon that the passenger wants to use. `amount` is its discount. */
export type ChosenCoupon = { id: Id; amount: Value }

/** The coupon data for the cashier. Here `discountAmount` is the amount left to pay, not the discount. */
export type CouponInfo = Partial<ChosenCoupon> & { discountAmount: string }

/** The amount to pay. Empty while the order has no fare. */
export function payAmount(fare: Value | null | undefined, coupon?: ChosenCoupon): string {
  const whole = twoDecimals(fare)
  if (!whole || !coupon) return whole
  return twoDecimals(amountAfter(whole, twoDecimals(coupon.amount)))
}

export const couponInfoOf = (fare: Value | null | undefined, coupon?: ChosenCoupon): CouponInfo => ({
  ...coupon,
  discountAmount: payAmount(fare, coupon),
})
