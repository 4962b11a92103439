/*
 * Answers the app's calls about coupons: the coupon centre, the coupons that fit a product, the
 * passenger's own coupons, and those given at sign-in or after an order. The handlers read the
 * request and shape the reply, while stock, claims and held records are looked after in coupons,
 * so that the calls here and those of forOrder work on the same state. Calls wrapped in
 * forPassenger act for a passenger; the others list or describe offers, and use the passenger only
 * if there is one.
 */
import type { Context } from 'hono'
import { type Business, type Calls, defineSwitch } from '../business'
import { type Customer, forPassenger, passengerOf } from '../passengers'
import { bodyOf, ok, pageOf, refuse, rows } from '../reply'
import {
  type Offer,
  claim,
  deduction,
  grant,
  heldCoupon,
  heldCoupons,
  offerDetail,
  offers,
  receiveStatus,
} from './coupons'
import { autoChoose, forOrder, offersFor, orderCoupons } from './forOrder'

/** The offers on a merchant's own page. */
const OF_MERCHANT: Record<string, number[]> = { 61: [4, 6, 15, 24] }

/** `isPackage`: 1 from packages, 2 the others, none for all */
function askedCoupons(context: Context, passenger: Customer) {
  // Query values are text, hence the conversions to numbers. A coupon that came without isPackage
  // is shown with 2, so asking for 2 finds it.
  const { statusType = 1, isPackage } = context.req.query()
  const held = heldCoupons(passenger, Number(statusType))
  return isPackage ? held.filter((coupon) => coupon.isPackage === Number(isPackage)) : held
}

/**
 * The chosen option's value is itself the test that the product page's list is filtered with.
 */
const goodsOffers = defineSwitch<(offer: Offer) => boolean>('coupons.forGoods', "Coupons on a product's page", {
  'all that fit': () => true,
  'only those with a threshold': ({ fullAmount }) => fullAmount > 0,
  none: () => false,
})

/** "滿300減25", "滿400享8.8折", "立減5" */
function worthOf({ couponType, fullAmount, discountValue }: Offer): string {
  const from = fullAmount ? `滿${fullAmount}` : '立'
  // 折 names the tenths that are still to be paid: 0.88 becomes 88 and then 8.8, and 0.9 becomes 9.
  // Rounding before the division keeps stray decimals out of the text.
  return couponType === 1 ? `${from}減${discountValue}` : `${from}享${Math.round(discountValue * 100) / 10}折`
}

const calls: Calls = (api) => {
  api.get('/prod-api/app/sysCouponInfo/pageForReceive', (context) => {
    const businessId = context.req.query('businessId')
    // Without a businessId all offers that have no occasion are listed; a merchant that isn't in
    // OF_MERCHANT gets an empty list.
    const list = offers
      .filter(({ id, comesWith }) => !comesWith && (!businessId || OF_MERCHANT[businessId]?.includes(id)))
      .map((offer) => ({ ...offerDetail(offer.id), receiveStatus: receiveStatus(offer, passengerOf(context)) }))
    // The total is the length of the whole list, not of the page, so that the app can tell whether
    // more pages follow.
    return rows(context, pageOf(context, list), list.length)
  })

  api.post(
    '/prod-api/app/sysCouponInfo/receiveCoupon',
    forPassenger(async (context, passenger) => {
      const { couponId } = await bodyOf<{ couponId: number }>(context)
      // claim gives null when it succeeds and otherwise the message to show.
      const refusal = claim(passenger, Number(couponId))
      return refusal ? refuse(context, refusal) : ok(context)
    }),
  )

  api.get(
    '/prod-api/app/sysCouponInfo/receiveLoginCoupon',
    forPassenger((context, passenger) => ok(context, grant(passenger, 'signIn'))),
  )

  api.get('/prod-api/app/sysCouponInfo/info/:id', (context) => {
    const offer = offerDetail(Number(context.req.param('id')))
    return offer ? ok(context, offer) : refuse(context, '優惠券不存在')
  })

  api.get('/prod-api/app/sysCouponInfo/listGoodsUsableCoupon', (context) => {
    const { applicableValue = '', saleId, goodsAmount } = context.req.query()
    const passenger = passengerOf(context)
    const held = passenger ? heldCoupons(passenger) : []
    // An offer whose threshold is above the amount counts as 0 here and so goes to the end of the
    // list, but it is still listed.
    const off = (offer: Offer) => deduction(offer, Number(goodsAmount))
    // Sold-out offers are left out, but claimed ones stay, with the end time of the passenger's
    // own coupon. Held coupons come newest first, so that time is the newest one's.
    const list = offersFor({ business: applicableValue, dealId: Number(saleId) })
      .filter((offer) => receiveStatus(offer, passenger) !== 3)
      .filter(goodsOffers.value())
      .sort((one, other) => off(other) - off(one))
      .map((offer) => ({
        ...offer,
        discountTypeStr: worthOf(offer),
        receivedValidEndTime: held.find(({ couponId }) => couponId === offer.id)?.validEndTime,
      }))
    return ok(context, list)
  })

  api.get(
    '/prod-api/app/sysCustomerCoupon/page',
    forPassenger((context, passenger) => {
      // usableCount uses the same selection, so its number agrees with this total for the same
      // query.
      const list = askedCoupons(context, passenger)
      return rows(context, pageOf(context, list), list.length)
    }),
  )

  api.get(
    '/prod-api/app/sysCustomerCoupon/usableCount',
    forPassenger((context, passenger) => ok(context, askedCoupons(context, passenger).length)),
  )

  api.get(
    '/prod-api/app/sysCustomerCoupon/detail/:id',
    forPassenger((context, passenger) => {
      const coupon = heldCoupon(passenger, Number(context.req.param('id')))
      return coupon ? ok(context, coupon) : refuse(context, '優惠券不存在')
    }),
  )

  api.get(
    '/prod-api/app/sysCustomerCoupon/listForNotify',
    forPassenger((context, passenger) => {
      // Only these three occasions can be asked for; other text, such as welcome, gives an empty
      // list and no coupons. Each call for one of the three gives new coupons.
      const business = context.req.query('businessType')
      return ok(
        context,
        business === 'CALL' || business === 'SALE' || business === 'SHOP' ? grant(passenger, business) : [],
      )
    }),
  )
}

export default {
  title: 'Coupons',
  calls: [calls, forOrder],
  switches: [goodsOffers, orderCoupons, autoChoose],
} satisfies Business
