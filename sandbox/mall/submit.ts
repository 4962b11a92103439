/*
 * Turns an order request for mall goods into placed orders, either bought from one or more
 * merchants or redeemed with points. One wrapper serves both routes: it reads the body, refuses
 * missing fields and turns a thrown Refusal into a refused reply. Both kinds of order first pass
 * through parcelsOf, which works out the lines and postage again from the catalogue. The amounts
 * that the app sent are only compared with these results. All these checks come before placeBatch,
 * so a mismatch ends the call before anything is placed.
 */
import type { Context } from 'hono'
import type { BusinessParam, ReceiveAddress } from '../../src/common/api/mall'
import type { Button, Calls } from '../business'
import { storeOf } from '../deal/stores'
import { less, sumOf, toCents } from '../order/book'
import { type Customer, forPassenger, isPhone } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking } from '../reply'
import { NO_SUCH_ADDRESS, addressOf } from './addresses'
import { addToCart, linesOf, offBy, removeLines, sharesOf } from './cart'
import {
  GOODS,
  NO_SUCH_PRODUCT,
  type Product,
  STORE_BY_POST,
  type Sku,
  TEA_HOUSE,
  businessConfigOf,
  goodsOf,
  priceOf,
  productOf,
  refusalOf,
} from './catalogue'
import { postageOf } from './delivery'
import { type ParcelWish, type Pickup, placeBatch } from './orders'
import { redemptionStatus, termsOf } from './redemption'

type SentLine = { id: number; goodsId: number; quantity: number }
/** One merchant's part of an order. If it comes from the cart, it has `cartGoodsList`. */
type SentGroup = Omit<BusinessParam, 'shoppingCartGoodsList'> & {
  shoppingCartGoodsList: SentLine[]
  cartGoodsList?: unknown
}
type Delivery = { businessParamList?: SentGroup[]; receiveAddressId?: unknown }
/**
 * `amount` covers the whole quantity, not one piece. `cartLineId` is set only for a line that was
 * found in the cart.
 */
type Line = { product: Product; sku: Sku; goodsId: number; quantity: number; amount: number; cartLineId?: number }

const WRONG_AMOUNT = '訂單金額有誤，請重新確認'
/**
 * Indexed by the result of redemptionStatus, so status 4 gives 積分不足. Status 0 passes the check in
 * submitRedemption, and its entry is never shown.
 */
const NOT_REDEEMABLE = ['', '商品已兌完', '會員等級不足', '已達兌換上限', '積分不足']

/** Ends the call with this message. */
class Refusal extends Error {}

/**
 * Any falsy value ends the call, also 0 and undefined. The `asserts` return type lets the code
 * after a call treat the value as present.
 */
function demand(isSo: unknown, message = ''): asserts isSo {
  if (!isSo) throw new Refusal(message)
}

/**
 * A missing or null amount becomes NaN, which equals nothing. Without that, Number(null) would be
 * 0 and a null postage would pass as free.
 */
const isSame = (sent: unknown, amount: number) => Number(sent ?? NaN) === amount

/**
 * Takes only ids and the quantity from the app; product, price and amount come from the catalogue.
 * `goodsId` is the id of a sku, not of a product.
 */
function lineOf(passenger: Customer, group: SentGroup, { id, goodsId, quantity }: SentLine): Line {
  const refusal = refusalOf(goodsId, Number(quantity))
  demand(!refusal, refusal)
  // The `!` relies on refusalOf having refused unknown goods just above, so keep this order.
  const { product, sku } = goodsOf(goodsId)!
  demand(product.businessId === Number(group.businessId), NO_SUCH_PRODUCT)
  // `cartGoodsList` serves only as a flag here; its content isn't read. The line itself is looked
  // up by id in the passenger's own cart.
  const kept = group.cartGoodsList ? linesOf(passenger).find((line) => line.id === Number(id)) : undefined
  // If the cart holds 3 pieces and the order says 2, the order is refused and the passenger has to
  // confirm again. Direct purchases skip this check.
  const isAsKept = kept?.goodsId === sku.id && kept.quantity === Number(quantity)
  demand(!group.cartGoodsList || isAsKept, '購物車已更新，請返回重新確認')
  // For a redemption this is only the cash part, 0 if the terms name none. submitRedemption
  // compares the points separately.
  const unitPrice = sku.redemption ? (termsOf(sku).cash ?? 0) : priceOf(sku)
  const amount = toCents(unitPrice * Number(quantity))
  return { product, sku, goodsId: sku.id, quantity: Number(quantity), amount, cartLineId: kept?.id }
}

function pickupOf(group: SentGroup, lines: Line[]): Pickup {
  const { selfPickupStoreId, spUserName: userName, spAreaCode: areaCode, spPhone: phone } = group
  const store = storeOf(selfPickupStoreId)
  demand(!lines.some(({ product }) => product.deliveryType === 1), '該商品不支持自提')
  // An unknown store is refused here too, because undefined equals no number. After this line
  // `store` is known to exist.
  demand(store?.businessId === Number(group.businessId), '自提門店不存在')
  demand(userName && isPhone({ phone, phoneAreaCode: areaCode }), '提貨人信息不完整')
  return { storeId: store.id, userName, areaCode, phone }
}

/** The postage of each line. */
function postagesOf(businessId: number, lines: Line[], address?: ReceiveAddress): number[] {
  demand(address, NO_SUCH_ADDRESS)
  const { freePostageFlag, freePostageThreshold = 0 } = businessConfigOf(businessId)
  // The threshold is held against this merchant's goods before any coupon. With the flag set and
  // no threshold given, 0 applies and postage is waived for any sum.
  const isWaived = freePostageFlag === 1 && sumOf(lines.map(({ amount }) => amount)) >= freePostageThreshold
  return lines.map(({ product, quantity }) => {
    // This runs even when postage is waived, so that a region without delivery is still refused.
    const postage = postageOf(product, quantity, address)
    demand(postage !== undefined, '暫不支持配送到該地區')
    return isWaived ? 0 : postage
  })
}

/** The merchants' parts as the back end calculates them, before any coupon. */
function parcelsOf(passenger: Customer, { businessParamList: groups, receiveAddressId }: Delivery) {
  // No group may be empty. The later uses of `lines[0]!` and `first!` build on this.
  demand(groups?.length && groups.every((group) => group.shoppingCartGoodsList?.length), '請選擇商品')
  const skuIds = groups.flatMap((group) => group.shoppingCartGoodsList.map(({ goodsId }) => Number(goodsId)))
  // refusalOf sees one line's quantity at a time, so a sku split over two lines would be judged in
  // two halves. Repeats are refused across all groups, not just within one.
  demand(new Set(skuIds).size === skuIds.length, '商品重複')
  return groups.map((group) => {
    const businessId = Number(group.businessId)
    const lines = group.shoppingCartGoodsList.map((line) => lineOf(passenger, group, line))
    const pickup = Number(group.expressType) === 2 ? pickupOf(group, lines) : undefined
    const address = pickup ? undefined : addressOf(passenger, receiveAddressId)
    const postages = pickup ? [] : postagesOf(businessId, lines, address)
    demand(isSame(group.postageAmount, sumOf(postages)), '運費有誤，請重新確認')
    // For a pickup `postages` is empty, which leaves `postageAmount` undefined. The coupon share
    // starts at 0 and submitShopOrder fills it in.
    const mailed = lines.map((line, at) => ({ ...line, postageAmount: postages[at], couponAmount: 0 }))
    return { businessId, pickup, address, lines: mailed } satisfies ParcelWish
  })
}

function submitShopOrder(passenger: Customer, body: Delivery & Record<string, unknown>) {
  const parcels = parcelsOf(passenger, body)
  // The lines are in the cart's order, so that each has the same cents as in the cart.
  const place = ({ cartLineId }: Line) => linesOf(passenger).findIndex(({ id }) => id === cartLineId)
  // flatMap and sort build a new array but keep the line objects, so the coupon shares written
  // below also show up in `parcels`. Lines bought directly all get place -1 and keep their order.
  const lines = parcels.flatMap((parcel) => parcel.lines).sort((one, other) => place(one) - place(other))
  demand(!lines.some(({ sku }) => sku.redemption), NO_SUCH_PRODUCT)
  const amounts = lines.map(({ amount }) => amount)
  const couponId = Number(body.customerCouponId) || undefined
  const off = couponId ? offBy(passenger, couponId, sumOf(amounts)) : 0
  demand(off !== undefined, '優惠券不可用')
  const shares = sharesOf(off, amounts)
  demand(isSame(body.totalAmount, sumOf(amounts)), WRONG_AMOUNT)
  // Postage is in neither sum. Goods of 100 with a coupon worth 10 need a `totalAmount` of 100 and
  // an `orderAmount` of 90.
  demand(isSame(body.orderAmount, less(sumOf(amounts), sumOf(shares))), WRONG_AMOUNT)

  for (const [at, line] of lines.entries()) line.couponAmount = shares[at]!
  const [first] = placeBatch(passenger, parcels, { couponId })
  // This comes after placeBatch, so goods stay in the cart if placing throws. The sort above also
  // needs them to be there still.
  removeLines(
    passenger,
    lines.map(({ cartLineId }) => cartLineId),
  )
  return { id: first!.id, batchId: first!.detail.batchId }
}

function submitRedemption(passenger: Customer, body: Record<string, unknown>) {
  const param = body.materialSaleOrderParam as Delivery & Record<string, unknown>
  const parcels = parcelsOf(passenger, param)
  const lines = parcels.flatMap((parcel) => parcel.lines)
  const { sku, quantity } = lines[0]!
  demand(sku.redemption && isSame(body.saleId, sku.saleId) && isSame(body.orderType, 2), NO_SUCH_PRODUCT)
  demand(lines.length === 1 && quantity === 1 && isSame(body.quantity, 1), '每次只能兌換一件')
  const status = redemptionStatus(sku, passenger)
  demand(status === 0, NOT_REDEEMABLE[status])
  const { points, cash = 0 } = termsOf(sku)
  // Postage isn't part of `orderAmount` here either; parcelsOf has already compared it.
  demand(isSame(param.payPoints, points) && isSame(param.orderAmount, cash), WRONG_AMOUNT)
  return { relatedOrderId: placeBatch(passenger, parcels)[0]!.id }
}

const submitting = (needed: string[], submit: (passenger: Customer, body: Record<string, unknown>) => object) =>
  forPassenger(async (context: Context, passenger) => {
    const body = await bodyOf(context)
    const missing = lacking(body, needed)
    if (missing) return refuseLacking(context, missing)
    try {
      // `submit` has to stay synchronous: a promise returned from here without `await` would
      // reject outside this `try`, and its Refusal would not become a reply.
      return ok(context, submit(passenger, body))
    } catch (failure) {
      if (failure instanceof Refusal) return refuse(context, failure.message)
      throw failure
    }
  })

export const submitCalls: Calls = (api) => {
  api.post(
    '/prod-api/app/material/saleOrder/submitOrder',
    submitting(['businessParamList', 'totalAmount', 'orderAmount'], submitShopOrder),
  )
  api.post(
    '/prod-api/app/pointsMallSaleOrder/submitOrder',
    submitting(['saleId', 'quantity', 'orderType', 'materialSaleOrderParam'], submitRedemption),
  )
}

export const confirmCart: Button = {
  name: 'mall.confirmCart',
  title: "Order two merchants' goods from the cart",
  press(passenger) {
    // The cart is emptied first, so that the page's `productIds` name just the three lines added
    // below.
    removeLines(
      passenger,
      linesOf(passenger).map(({ id }) => id),
    )
    const wishes = [
      [GOODS.mug, 3],
      [GOODS.tart, 1],
      [GOODS.eggRolls, 2],
    ] as const
    for (const [saleId, quantity] of wishes) addToCart(passenger, productOf(saleId)!.skus[0]!.id, quantity)
    // These are ids of cart lines, not of products. The template string joins them with commas.
    const productIds = linesOf(passenger).map(({ id }) => id)
    return `/pagesMall/pages/order/create?pType=shopCart&businessIds=${TEA_HOUSE},${STORE_BY_POST}&productIds=${productIds}`
  },
}
