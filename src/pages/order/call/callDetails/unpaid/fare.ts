import type { Id, Value } from '@/common/api/call'
import { accSub } from '@/common/util/number'

/** The coupon that the passenger wants to use; `amount` is what it takes off the fare. */
export type ChosenCoupon = { id: Id; amount: Value }

/** What the cashier is told. Here `discountAmount` is what is left to pay, not what was taken off. */
export type CouponInfo = Partial<ChosenCoupon> & { discountAmount: string }

/** No coupon makes a ride free. */
const LEAST = 0.1

/** "12.30"; empty for what is no amount. */
export function twoDecimals(amount: Value | null | undefined): string {
  const rounded = (amount ?? '') === '' ? NaN : accSub(amount!, 0)
  return Number.isNaN(rounded) ? '' : rounded.toFixed(2)
}

/** Empty while the order has no fare. */
export function payAmount(fare: Value | null | undefined, coupon?: ChosenCoupon): string {
  const whole = twoDecimals(fare)
  if (!whole || !coupon) return whole
  return Math.max(LEAST, accSub(whole, twoDecimals(coupon.amount))).toFixed(2)
}

export const couponInfoOf = (fare: Value | null | undefined, coupon?: ChosenCoupon): CouponInfo => ({
  ...coupon,
  discountAmount: payAmount(fare, coupon),
})
