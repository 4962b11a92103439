import type { Context } from 'hono'
import type { OrderCoupon } from '../../src/common/api/coupon'
import { type Calls, defineSwitch } from '../business'
import { NO_SUCH_ORDER, dueOf, findOrder, less } from '../order/book'
import { type Customer, forPassenger } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking } from '../reply'
import { type Offer, PAYMENT_SCOPE, claim, deduction, heldCoupons, names, offers } from './coupons'

export const orderCoupons = defineSwitch<(coupon: OrderCoupon) => boolean>('coupons.forOrder', 'Coupons for an order', {
  'all that are held': () => true,
  'only unusable ones': ({ available }) => !available,
  none: () => false,
})

const namesBusiness = ({ applicableScope, applicableValue }: Partial<Offer>, business: string) =>
  applicableScope === 2 && names(applicableValue, business)

/** 1 below the threshold, 2 not for this business, 3 nor goods, 4 nor merchant; nothing when it can be used. */
function obstacleOf(coupon: Offer, business: string, amount: number): number | undefined {
  if (coupon.applicableScope === 2 && !namesBusiness(coupon, business)) return 2
  if (coupon.applicableScope === 3 && business !== 'SALE') return 3
  if (coupon.applicableScope === 5) return 4
  return amount < coupon.fullAmount ? 1 : undefined
}

/** The passenger's coupons as they fit an order of this amount, the best first. */
export function couponsForOrder(passenger: Customer, business: string, amount: number): OrderCoupon[] {
  return (heldCoupons(passenger) as Offer[])
    .filter(({ applicableScope }) => applicableScope !== PAYMENT_SCOPE)
    .map((coupon) => {
      const unavailableReason = obstacleOf(coupon, business, amount)
      const off = unavailableReason ? 0 : deduction(coupon, amount)
      return {
        ...coupon,
        available: !unavailableReason,
        discountAmount: off.toFixed(2),
        orderTotalAmount: (amount - off).toFixed(2),
        unavailableReason,
        thresholdDifference: unavailableReason === 1 ? less(coupon.fullAmount, amount) : undefined,
      }
    })
    .filter(orderCoupons.value())
    .sort((one, other) => Number(other.discountAmount) - Number(one.discountAmount))
}

/** What the coupon centre offers for this business is claimed on the way. */
function answer(context: Context, passenger: Customer, business: string, amount: number, autoReceiveFlag: unknown) {
  const open = offers.filter((offer) => namesBusiness(offer, business))
  if (Number(autoReceiveFlag) === 1) for (const { id } of open) claim(passenger, id)
  return ok(context, couponsForOrder(passenger, business, amount))
}

export const forOrder: Calls = (api) => {
  api.get(
    '/prod-api/app/sysCustomerCoupon/listForOrder',
    forPassenger((context, passenger) => {
      const query = context.req.query()
      // The deals have no prices here yet.
      if (query.businessType === 'SALE') return ok(context, [])
      const missing = lacking(query, ['businessType', 'orderId', 'orderNo'])
      if (missing) return refuseLacking(context, missing)
      const order = findOrder(query.orderId, passenger)
      if (!order || order.kind !== query.businessType) return refuse(context, NO_SUCH_ORDER)
      return answer(context, passenger, order.kind, dueOf(order) ?? 0, query.autoReceiveFlag)
    }),
  )

  api.post(
    '/prod-api/app/sysCustomerCoupon/listForOrder',
    forPassenger(async (context, passenger) => {
      const body = await bodyOf(context)
      const missing = lacking(body, ['businessParamList', 'totalAmount'])
      if (missing) return refuseLacking(context, missing)
      return answer(context, passenger, 'SHOP', Number(body.totalAmount), body.autoReceiveFlag)
    }),
  )
}
