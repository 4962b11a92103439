import type {
  MaterialOrderExpress,
  MaterialSaleOrder,
  MaterialSaleOrderGoods,
  ReceiveAddress,
} from '../../src/common/api/mall'
import { MALL_STATUS } from '../../src/common/const/mallStatus'
import { DAY, MINUTE, now, timeText } from '../clock'
import { appConfig, keyedSetting } from '../config/settings'
import { giveBack, spend } from '../coupons/coupons'
import { shownStore, storeOf } from '../deal/stores'
import { addPoints } from '../membership/points'
import { type Order, bookPayment, closeOrder, defineOrders, less, paidAmount, sumOf, toCents } from '../order/book'
import { type Customer, newId } from '../passengers'
import { goodsOf, picturesOf, priceOf, returnStock, shownMerchant, takeStock } from './catalogue'
import { shownProduct } from './details'
import { forgetRedemption, redeem, termsOf } from './redemption'

/** A line of an order. `goodsId` is its SKU. `orderAmount` is after the coupon and without postage. */
export type ParcelLine = MaterialSaleOrderGoods & { goodsId: number; quantity: number }
export type Pickup = { storeId: number; userName: string; areaCode: string; phone: string }

/**
 * A parcel that one shop sends or hands over. The parcels of a batch were ordered together, and are paid or cancelled
 * together.
 */
export type Parcel = Pick<
  MaterialSaleOrder,
  | 'batchId'
  | 'businessId'
  | 'businessName'
  | 'saleOrderType'
  | 'exchangeType'
  | 'payPoints'
  | 'expressType'
  | 'cancelReason'
> & {
  materialSaleOrderGoodsList: ParcelLine[]
  express?: MaterialOrderExpress
  pickup?: Pickup
  /**
   * Whatever goes back when the order closes unpaid. A sample has taken nothing. In a batch the first parcel holds the
   * coupon.
   */
  held?: { couponId?: number }
  /** The order's state after the payment. */
  later?: number
  /** The times at which it was shipped or picked up, and received. */
  sentAt?: number
  finishedAt?: number
}
export type MallOrder = Order<Parcel>

export const batchOf = (batchId: unknown): MallOrder[] =>
  mallOrders
    .all()
    .filter(({ detail }) => String(detail.batchId) === String(batchId))
    .reverse()

export const mallOrders = defineOrders<Parcel>({
  kind: 'SHOP',
  letter: 'M',
  closeMinutes: () => Number(appConfig().saleOrderCloseTime),
  paidTogether: ({ detail }) => batchOf(detail.batchId),
  onClosed({ customerId, closed, detail }) {
    if (closed?.reason === 'timeout') detail.cancelReason = '超時未付款，訂單已自動取消'
    if (!detail.held) return
    for (const { goodsId, quantity } of detail.materialSaleOrderGoodsList) {
      returnStock(goodsId, quantity)
      if (detail.payPoints) forgetRedemption(goodsId, customerId)
    }
    if (detail.payPoints) addPoints(customerId, detail.payPoints)
    if (detail.held.couponId) giveBack(detail.held.couponId)
  },
})

/** `orderType`: 1 a coupon, 2 goods, 3 a deal */
export const pointsOrders = defineOrders<{ orderType: 1 | 2 | 3 }>({
  kind: 'POINTS_MALL',
  letter: 'P',
  closeMinutes: () => Number(appConfig().pointsMallSaleOrderCloseTime),
})

const REFUNDED = 4
const claimsOf = ({ detail }: MallOrder) =>
  detail.materialSaleOrderGoodsList.map(({ saleOrderAfter }) => Number(saleOrderAfter?.saleAfterStatus))

/** The state of an order. It counts as refunding or refunded when all its lines are. */
export function statusOf(order: MallOrder): number {
  if (!order.payment) return order.closed ? MALL_STATUS.cancelled : MALL_STATUS.submitted
  const claims = claimsOf(order)
  if (claims.every((claim) => claim === REFUNDED)) return MALL_STATUS.refunded
  return claims.every((claim) => claim <= REFUNDED) ? MALL_STATUS.refunding : (order.detail.later ?? MALL_STATUS.paid)
}

/** A line to order. Without a price the catalogue's one counts; for a points SKU that is the cash part. */
export type LineWish = { goodsId: number | string; quantity: number } & Partial<
  Record<'unitPrice' | 'unitPoints' | 'postageAmount' | 'couponAmount', number>
>
/** A parcel to order. With a `pickup` the passenger picks it up, otherwise it is mailed to the `address`. */
export type ParcelWish = {
  businessId: number | string
  lines: LineWish[]
  address?: Omit<ReceiveAddress, 'id'>
  pickup?: Pickup
}

function lineOf({ goodsId, quantity, postageAmount = 0, couponAmount = 0, ...wish }: LineWish): ParcelLine {
  const { product, sku } = goodsOf(goodsId)!
  const { videoFileIdUrl, goodsDetailUrl } = shownProduct(product)
  const terms = sku.redemption && termsOf(sku)
  const unitPrice = wish.unitPrice ?? (terms ? (terms.cash ?? 0) : priceOf(sku))
  const totalAmount = toCents(unitPrice * quantity)
  const orderAmount = less(totalAmount, couponAmount)
  return {
    id: newId(),
    saleId: product.id,
    goodsId: sku.id,
    goodsName: product.name,
    goodsSpecsName: sku.specsName,
    goodsFileIdsUrl: picturesOf(sku),
    videoFileIdUrl,
    goodsDetailUrl,
    quantity,
    unitPrice,
    unitPoints: wish.unitPoints ?? terms?.points,
    totalAmount,
    postageAmount,
    orderAmount,
    orderCouponAmount: couponAmount,
    couponDiscountAmount: couponAmount || undefined,
    payAmount: orderAmount,
  }
}

const expressOf = (address: Omit<ReceiveAddress, 'id'>): MaterialOrderExpress => ({
  receiveUserName: address.userName,
  receivePhoneAreaCode: address.phoneAreaCode,
  receivePhone: address.phone,
  receiveProvinceName: address.provinceName,
  receiveCityName: address.cityName,
  receiveCountyName: address.countyName,
  receiveAddress: address.address,
})

type Sum = 'totalAmount' | 'postageAmount' | 'orderCouponAmount' | 'orderAmount'
const totalOf = (lines: ParcelLine[], field: Sum) => sumOf(lines.map((line) => line[field] ?? 0))

/** Writes unpaid orders into the book without taking stock or points. Points goods make a points order. */
export function writeBatch(passenger: Customer, wishes: ParcelWish[], createdAt = now()): MallOrder[] {
  const batchId = newId()
  return wishes.map(({ businessId, address, pickup, ...wish }) => {
    const lines = wish.lines.map(lineOf)
    const { exchangeType } = goodsOf(lines[0]!.goodsId)!.product
    const { businessName } = shownMerchant(Number(businessId))
    const detail: Parcel = {
      batchId,
      businessId: Number(businessId),
      businessName,
      materialSaleOrderGoodsList: lines,
      ...(pickup ? { expressType: 2, pickup } : { expressType: 1, express: address && expressOf(address) }),
      saleOrderType: exchangeType ? 1 : 0,
      exchangeType: exchangeType && String(exchangeType),
      payPoints: exchangeType && lines.reduce((sum, line) => sum + line.unitPoints! * line.quantity, 0),
    }
    const amount = toCents(totalOf(lines, 'orderAmount') + totalOf(lines, 'postageAmount'))
    const order = mallOrders.place(passenger, { amount, detail, createdAt })
    if (exchangeType) order.closesAt = createdAt + Number(appConfig().pointsMallSaleOrderCloseTime) * MINUTE
    return order
  })
}

/**
 * Places an order for each merchant. The caller has checked them. They hold their stock, points and coupon until they
 * are closed. A redemption with nothing left to pay is paid at once.
 */
export function placeBatch(passenger: Customer, wishes: ParcelWish[], { couponId }: { couponId?: number } = {}) {
  const orders = writeBatch(passenger, wishes)
  if (couponId) spend(couponId)
  for (const [place, order] of orders.entries()) {
    order.detail.held = place === 0 ? { couponId } : {}
    for (const { goodsId, quantity } of order.detail.materialSaleOrderGoodsList) {
      takeStock(goodsId, quantity)
      if (order.detail.payPoints) redeem(goodsOf(goodsId)!.sku, passenger)
    }
    if (order.detail.payPoints && order.amount === 0) bookPayment(order)
  }
  return orders
}

/** Cancels all orders of a batch. Gives false if they are paid, being paid or closed already. */
export function cancelBatch(order: MallOrder, cancelReason: string, at = now()): boolean {
  const closed = batchOf(order.detail.batchId).filter((one) => closeOrder(one, 'cancelled', at))
  for (const { detail } of closed) detail.cancelReason = cancelReason
  return closed.includes(order)
}

export function ship({ id, detail }: MallOrder, at = now()) {
  Object.assign(detail, { later: MALL_STATUS.sent, sentAt: at })
  if (detail.express) Object.assign(detail.express, { expressName: '濠江速遞', expressNo: `HK85300${id}MO` })
}

export const stockUp = ({ detail }: MallOrder) => void (detail.later = MALL_STATUS.sent)
export const handOver = ({ detail }: MallOrder, at = now()) =>
  void Object.assign(detail, { later: MALL_STATUS.sent, sentAt: at })
export const receive = ({ detail }: MallOrder, at = now()) =>
  void Object.assign(detail, { later: MALL_STATUS.received, finishedAt: at })

export const isReceivable = (order: MallOrder) =>
  statusOf(order) === MALL_STATUS.sent && order.detail.sentAt !== undefined

/** Marks parcels as received that nobody has confirmed for some days, unless a request about them is open. */
export function receiveOverdue() {
  const patience = Number.parseFloat(String(keyedSetting('shop.autofinish.day'))) * DAY
  for (const order of mallOrders.all().filter(isReceivable)) {
    const due = order.detail.sentAt! + patience
    if (due <= now() && !claimsOf(order).some((claim) => claim < REFUNDED)) receive(order, due)
  }
}

function shownPickup({ id, payment, detail }: MallOrder, { storeId, userName, areaCode, phone }: Pickup) {
  const { storeName, storeAddress, storeContactPhone } = shownStore(storeOf(storeId)!)
  const isReady = detail.later !== undefined
  return {
    selfPickupStoreId: storeId,
    pickupStore: { storeName, storeAddress, storeContactPhone },
    spUserName: userName,
    spAreaCode: areaCode,
    spPhone: phone,
    selfPickupStatus: detail.sentAt ? 2 : 1,
    ...(payment && { stockUpStatus: isReady ? 2 : 1 }),
    ...(isReady && {
      selfPickupCode: String(1000 + ((id * 7919) % 9000)),
      stockUpRemark: '請於營業時間內到收銀處出示提貨碼',
    }),
  }
}

export function shownParcel(order: MallOrder): MaterialSaleOrder {
  const { id, number, amount, createdAt, chosen, payment, detail } = order
  const { batchId, businessId, businessName, saleOrderType, exchangeType, payPoints, expressType, cancelReason } =
    detail
  const { express, pickup, sentAt, finishedAt, materialSaleOrderGoodsList: lines } = detail
  const [paid, payCouponId] = [paidAmount(order), (payment ?? chosen)?.payCoupon?.id]
  const textOf = (moment?: number) => (moment === undefined ? undefined : timeText(moment))
  return {
    id,
    orderNo: number,
    batchId,
    businessId,
    businessName,
    saleOrderType,
    exchangeType,
    payPoints,
    expressType,
    orderStatus: statusOf(order),
    payStatus: payment ? 1 : 0,
    cancelReason,
    refundFlag: detail.later === MALL_STATUS.completed ? 0 : 1,
    ...(pickup ? shownPickup(order, pickup) : { express: express && { ...express, id } }),
    totalAmount: totalOf(lines, 'totalAmount'),
    postageAmount: totalOf(lines, 'postageAmount'),
    // Includes the discount of the cashier's coupon.
    totalUserCouponAmount: less(totalOf(lines, 'orderCouponAmount') + amount, paid),
    orderAmount: paid,
    payAmount: paid,
    createTime: timeText(createdAt),
    orderTime: timeText(createdAt),
    payTime: textOf(payment?.at),
    expressTime: textOf(sentAt),
    finishTime: textOf(finishedAt),
    materialSaleOrderGoodsList: lines.map((line) => ({ ...line, payCouponId })),
  }
}
