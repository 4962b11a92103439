/*
 * Takes an order for a deal, checks it against the catalogue, and places the purchase. The order
 * is priced afresh by quoteOf, and the sums in the request are only compared with that result. The
 * checks run in a fixed order, and the first one to fail gives the answer: required fields, goods,
 * sale, visit, quantity, party, remark, coupon and sums. Only then does placePurchase run, with
 * the ids and price of the quote.
 */
import type { PurchaseOrderSubmit } from '../../src/common/api/deals'
import type { Calls } from '../business'
import { now, timeText } from '../clock'
import { couponsForOrder } from '../coupons/forOrder'
import { type UsedCoupon, less, toCents } from '../order/book'
import { type Customer, forPassenger } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking } from '../reply'
import { type Deal, flashSessions, stockOf } from './catalogue'
import { type Refusal, partyOf, refusalOfParty, refusalOfVisit } from './checks'
import { boughtToday, placePurchase } from './orders'
import { NO_SUCH_GOODS, type Quote, quoteOf } from './quote'

type Body = PurchaseOrderSubmit

const NEEDED = ['saleId', 'saleGoodsId', 'goodsId', 'businessId', 'orderType', 'quantity', 'isNeedBook']
/**
 * These names serve twice: as required fields, and as the list that addsUp compares. A new amount
 * needs a value in addsUp as well.
 */
const AMOUNTS = ['unitPrice', 'totalAmount', 'amount', 'discountAmount', 'userCouponAmount', 'orderAmount'] as const
const LONGEST_REMARK = 50

/** The number of pieces that the passenger may still buy today. */
export const allowance = (passenger: Customer, { id, extent }: Deal) =>
  extent.isLimitPurchase ? Number(extent.limitPurchaseValue) - boughtToday(passenger, id) : Infinity

function refusalOfSale({ id, isOffSale, times }: Deal, { orderType, boothFlashId }: Body): Refusal {
  if (isOffSale) return '商品已下架'
  // Compares texts, which is right only while both have the same form, with the largest unit first
  // and leading zeros.
  if (times.saleBeginTime! > timeText(now())) return '商品尚未開售'
  // The session must also contain this deal, so the number of another deal's session doesn't help.
  // An absent number finds none, which refuses a flash order (type 2) and doesn't matter to other
  // types.
  const session = flashSessions().find((one) => one.id === Number(boothFlashId) && one.dealIds.includes(id))
  if (Number(orderType) === 2 && session?.boothStatus !== 1) return '不在搶購時段內'
}

const isDated = ({ extent }: Deal) => Number(extent.isNeedBook) === 1

function refusalOfQuantity(
  { deal, pack }: Quote,
  { quantity, useStoreId, useDate }: Body,
  passenger: Customer,
): Refusal {
  // Tests the raw value, so the text '2' is refused as well as 0 or 1.5. After this line quantity
  // is a whole number of at least 1.
  if (!Number.isInteger(quantity) || quantity < 1) return '購買數量有誤'
  const allowed = allowance(passenger, deal)
  // Without a limit allowed is Infinity and this never refuses. With 3 left, an order for 4 is
  // told 3; with none left, that the limit is reached.
  if (quantity > allowed) return allowed > 0 ? `今日最多還可購買 ${allowed} 份` : '今日已到達購買上限'
  // A dated deal has its stock by store and day, so this relies on refusalOfVisit having run
  // before it in the handler.
  const left = stockOf(pack, isDated(deal) ? { storeId: useStoreId, date: useDate! } : undefined)
  if (quantity > left) return left > 0 ? `庫存不足，僅餘 ${left} 份` : '商品已售罄'
}

/** The order's coupon. Null if the passenger can't use the one that the order names. */
function couponOf({ deal, total }: Quote, { userCouponId }: Body, passenger: Customer): UsedCoupon | undefined | null {
  if (!userCouponId) return undefined
  const held = couponsForOrder(passenger, { business: 'SALE', dealId: deal.id }, total)
  // The list also holds coupons that can't be used for this order, so finding the id isn't enough.
  // The discount is taken from this list and not from the request.
  const coupon = held.find(({ id, available }) => available && id === Number(userCouponId))
  return coupon ? { id: Number(coupon.id), off: Number(coupon.discountAmount) } : null
}

/**
 * Works out each sum from the quote. Two pieces at 168 with a coupon of 20 give a totalAmount of
 * 336 and an orderAmount of 316. Without a coupon off is undefined at the call and becomes 0.
 */
function addsUp({ pack, unitPrice, total }: Quote, body: Body, off = 0): boolean {
  const amount = toCents(pack.marketPrice * body.quantity)
  const right = {
    unitPrice,
    totalAmount: total,
    amount,
    discountAmount: less(amount, total),
    userCouponAmount: off,
    orderAmount: less(total, off),
  }
  // Number lets '316.00' match 316, but there is no tolerance: a cent more or less refuses the
  // order.
  return AMOUNTS.every((name) => Number(body[name]) === right[name])
}

export const submitCalls: Calls = (api) => {
  api.post(
    '/prod-api/app/life/saleOrder/submitOrder',
    forPassenger(async (context, passenger) => {
      // The only wait in the handler. From here to placePurchase nothing pauses, so no other
      // request in this process can take the stock between the check and the purchase.
      const body = (await bodyOf(context)) as Body
      // A 0 must count as given, since an order without a coupon sends a userCouponAmount of 0,
      // while empty text counts as lacking.
      const missing = lacking(body, [...NEEDED, ...AMOUNTS])
      if (missing) return refuseLacking(context, missing)
      const quote = quoteOf(body)
      // The package was looked up by deal and package id alone, so the goods and merchant that the
      // order names are compared here.
      if (!quote || quote.pack.goodsId !== Number(body.goodsId) || quote.deal.businessId !== Number(body.businessId))
        return refuse(context, NO_SUCH_GOODS)
      const { deal, pack, unitPrice } = quote
      const party = isDated(deal) ? partyOf(deal.extent, body) : {}
      // Each check gives undefined when it has no objection, and ?? then goes on to the next.
      // Moving a line changes which reason the passenger reads.
      const refusal =
        refusalOfSale(deal, body) ??
        (isDated(deal) ? refusalOfVisit(quote, body) : undefined) ??
        refusalOfQuantity(quote, body, passenger) ??
        refusalOfParty(deal.extent, party, body.quantity)
      if (refusal) return refuse(context, refusal)
      // Spreading counts whole code points, so an emoji outside the basic plane counts as one,
      // where length alone would say two.
      if ([...(body.remark ?? '')].length > LONGEST_REMARK) return refuse(context, '備註過長')
      const coupon = couponOf(quote, body, passenger)
      // Null means that a coupon was named but can't be used; undefined means that none was named,
      // and the order goes on.
      if (coupon === null) return refuse(context, '優惠券不可用')
      if (!addsUp(quote, body, coupon?.off)) return refuse(context, '訂單金額有誤，請重新下單')

      const { quantity, remark, useDate, useTime, useStoreId } = body
      // An absent or zero boothFlashId is stored as undefined. For a deal without booking the
      // party is empty, and spreading it adds nothing.
      const { id } = placePurchase(passenger, {
        orderType: Number(body.orderType),
        saleId: deal.id,
        saleGoodsId: pack.id,
        flashId: Number(body.boothFlashId) || undefined,
        quantity,
        unitPrice,
        remark,
        coupon,
        useDate,
        useTime,
        useStoreId,
        ...party,
      })
      return ok(context, { id })
    }),
  )
}
