import type { PayCoupon } from '../../src/common/api/coupon'
import { PAY_COUPON_TYPE } from '../../src/common/const/payment'
import type { Calls } from '../business'
import { type Offer, PAYMENT_SCOPE, deduction, heldCoupons, names } from '../coupons/coupons'
import {
  NO_SUCH_ORDER,
  type Order,
  type UsedCoupon,
  dueOf,
  findOrder,
  less,
  paidTogether,
  toCents,
} from '../order/book'
import { type Customer, forPassenger } from '../passengers'
import { lacking, ok, refuse, refuseLacking } from '../reply'

/** The least payment in MOP, since banks take none of 0. */
const LEAST = 0.1

export const after = (amount: number, coupon?: Pick<UsedCoupon, 'off'>) =>
  coupon ? Math.max(LEAST, less(amount, coupon.off)) : amount

/** The MOP to pay for the order and those that are paid with it. */
export const totalDue = (order: Order) => toCents(paidTogether(order).reduce((sum, one) => sum + (dueOf(one) ?? 0), 0))

const held = (passenger: Customer) => heldCoupons(passenger) as Offer[]

function payCoupons(passenger: Customer, { kind }: Order, amount: number): PayCoupon[] {
  return held(passenger)
    .filter(({ applicableScope }) => applicableScope === PAYMENT_SCOPE)
    .map((coupon) => ({
      ...coupon,
      available: amount >= coupon.fullAmount && (coupon.limitFlag !== 1 || names(coupon.limitBusiness, kind)),
      discountAmount: deduction(coupon, amount),
    }))
    .sort((one, other) => other.discountAmount - one.discountAmount)
}

/** The payment coupon. Nothing if the passenger can't use it with this channel. */
export function payCouponFor(passenger: Customer, order: Order, id: number, channelId: number, amount: number) {
  const coupon = payCoupons(passenger, order, amount).find((one) => one.id === id && one.available)
  const fits = PAY_COUPON_TYPE.some((code) => code.id === channelId && names(coupon?.applicableValue, code.value))
  return fits ? { id, off: Number(coupon!.discountAmount) } : undefined
}

/** The best coupon for a payment that a bound card makes by itself. */
export function senselessCouponFor(passenger: Customer, order: Order, channelId: number): UsedCoupon | undefined {
  const code = PAY_COUPON_TYPE.find(({ id, value }) => id === channelId && value.endsWith('_NOFEEL'))!.value
  const coupon = payCoupons(passenger, order, order.amount).find(
    (one) => one.available && names(one.applicableValue, code),
  )
  return coupon && { id: Number(coupon.id), off: Number(coupon.discountAmount) }
}

/** The order coupon. Nothing if the passenger can't use it for this order. */
export function orderCouponFor(passenger: Customer, { kind }: Order, id: number, amount: number) {
  const coupon = held(passenger).find((one) => one.id === id)
  const fits = coupon?.applicableScope === 1 || (coupon?.applicableScope === 2 && names(coupon.applicableValue, kind))
  const off = fits ? deduction(coupon, amount) : 0
  return off > 0 ? { id, off } : undefined
}

export const couponCalls: Calls = (api) => {
  api.get(
    '/prod-api/app/sysCustomerCoupon/listForPay',
    forPassenger((context, passenger) => {
      const query = context.req.query()
      const missing = lacking(query, ['orderId'])
      if (missing) return refuseLacking(context, missing)
      const order = findOrder(query.orderId, passenger)
      if (!order) return refuse(context, NO_SUCH_ORDER)
      return ok(context, payCoupons(passenger, order, after(totalDue(order), { off: Number(query.couponAmount) || 0 })))
    }),
  )
}
