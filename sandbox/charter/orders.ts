/*
 * Defines two kinds of order, hires and their surcharges, and answers an info call for each. The
 * order book's `answer` is given a function that turns an order into the app's fields; the two
 * kinds use different status numbers.
 */
import type { TravelOrder } from '../../src/common/api/benefit'
import type { Calls } from '../business'
import { timeText } from '../clock'
import { appConfig } from '../config/settings'
import { type Order, defineOrders, less } from '../order/book'

export type Hire = { subType: 'ONEWAY' | 'CHARTER' | 'TRANSFER' | 'CROSSBORDER' }

/**
 * Shared by both kinds, so one setting governs when they close. It is read at each call.
 */
const closeMinutes = () => Number(appConfig().saleOrderCloseTime)

export const charterOrders = defineOrders<Hire>({ kind: 'TRAVEL_CHARTER', letter: 'T', closeMinutes })
/** Costs of a hire beyond its booking: waiting, tolls, further hours. */
export const surcharges = defineOrders<null>({ kind: 'CHARTER_SURCHARGE', letter: 'X', closeMinutes })

/** The query that opens the cashier, which takes the amount of a hire from it. */
export const cashierQueryOf = ({ id, amount, detail }: Order<Hire>) => ({
  orderType: detail.subType,
  orderId: id,
  couponInfo: { discountAmount: amount, discount: 0 },
})

/**
 * A payment decides the status even if the order is also closed: 10 when paid, 90 when closed
 * unpaid, 0 while open.
 */
function shownHire({ amount, createdAt, chosen, payment, closed }: Order<Hire>): TravelOrder {
  // After payment the coupons are those paid with, before it those chosen so far. With neither,
  // the empty object leaves both undefined and the coupon fields stay out of the sum.
  const { orderCoupon, payCoupon } = payment ?? chosen ?? {}
  return {
    payAmount: less(amount, orderCoupon?.off, payCoupon?.off),
    orderTime: timeText(createdAt),
    orderStatus: payment ? 10 : closed ? 90 : 0,
    userCouponAmount: orderCoupon?.off,
    userPayCouponId: payCoupon?.id,
    userPayCouponAmount: payCoupon?.off,
  }
}

export const orderCalls: Calls = (api) => {
  api.get('/prod-api/app/charter/travelCharterOrder/info/:id', charterOrders.answer(shownHire))
  // A surcharge knows only paid (1) or not (0); a closed one also reads 0.
  api.get(
    '/prod-api/app/charter/travelCharterOrderSurcharge/info/:id',
    surcharges.answer(({ amount, payment }) => ({ payAmount: amount, payStatus: payment ? 1 : 0 })),
  )
}
