import type { Id, Value } from '@/common/api/call'
import { twoDecimals } from '@/common/util/number'
import { amountAfter } from './channels'

/** The coupon that the passenger wants to use; `amount` is what it takes off the fare. */
export type ChosenCoupon = { id: Id; amount: Value }

/** What the cashier is told. Here `discountAmount` is what is left to pay, not what was taken off. */
export type CouponInfo = Partial<ChosenCoupon> & { discountAmount: string }

/** Empty while the order has no fare. */
export function payAmount(fare: Value | null | undefined, coupon?: ChosenCoupon): string {
  const whole = twoDecimals(fare)
  if (!whole || !coupon) return whole
  return twoDecimals(amountAfter(whole, twoDecimals(coupon.amount)))
}

export const couponInfoOf = (fare: Value | null | undefined, coupon?: ChosenCoupon): CouponInfo => ({
  ...coupon,
  discountAmount: payAmount(fare, coupon),
})
