/*
 * Keeps the requests for refunds and returns, moves them through their states and shapes them for
 * the app. A refund goes straight from `new` to `refunded`; a return is first accepted, sent back
 * and received. The small predicates tell which step a request is waiting for, but the functions
 * that take a step don't ask them, so callers must do so first. Each change of state goes through
 * `moveTo`, because the state is also written on the order's lines and the two must agree.
 */
import type { MaterialOrderExpress, SaleOrderAfter } from '../../src/common/api/mall'
import { DAY, now, timeText } from '../clock'
import { stores } from '../deal/stores'
import { addPoints } from '../membership/points'
import { less, paidAmount, sumOf, toCents } from '../order/book'
import { type Customer, newId } from '../passengers'
import { slice } from '../world'
import { type MallOrder, mallOrders } from './orders'

/**
 * The two values of `afterType`.
 */
export const [REFUND, RETURN] = [1, 2]
/** The values of `saleAfterStatus`. A request whose goods go back to a store waits in `underWay`. */
export const STATE = { new: 0, toPost: 1, underWay: 2, received: 3, refunded: 4, withdrawn: 5, rejected: 6, overdue: 7 }
/**
 * Counted from the acceptance, not from the request: a return accepted on 10 March at noon is due
 * on 17 March at noon.
 */
const DAYS_TO_RETURN = 7

/**
 * What the buyer asks for. `amount` is in MOP, not in cents, and `lineIds` holds texts although
 * the order's own line ids may be numbers.
 */
export type Wish = {
  afterType: number
  lineIds: string[]
  reason: string
  amount: number
  describe?: string
  photos?: { id: number; fileUrl: string }[]
}

/** A request for money back. Times are moments of the world's clock. */
export type AfterSale = Wish & {
  id: number
  orderId: number
  state: number
  createdAt: number
  /**
   * The moment of the last move. For an overdue return this is the deadline itself.
   */
  changedAt: number
  /**
   * Set when a return is accepted, so a refund never has one.
   */
  returnBy?: number
  shipment?: { expressName: string; expressNo: string }
  /**
   * The money really paid back, which can be less than `amount`.
   */
  approved?: number
  objection?: string
}

/**
 * Requests stand here in the order they were filed. `afterSales` filters before it sorts, so
 * sorting works on a copy and leaves this list alone.
 */
const kept = slice<AfterSale[]>('afterSales', () => [])

export const orderOf = ({ orderId }: AfterSale) => mallOrders.find(orderId)!
/**
 * Ids are compared as texts. An id that isn't in the order is dropped silently, and the result
 * follows the order's own sequence, not that of `ids`.
 */
export const linesOf = ({ detail }: MallOrder, ids: string[]) =>
  detail.materialSaleOrderGoodsList.filter(({ id }) => ids.includes(String(id)))

/** The requests of a passenger, or of all passengers, newest first. */
export const afterSales = (passenger?: Customer) =>
  kept()
    .filter((request) => !passenger || orderOf(request).customerId === passenger.id)
    .sort((one, other) => other.createdAt - one.createdAt || other.id - one.id)

/**
 * Goods of a picked-up order go back to a store, so such a return skips `toPost`.
 */
const isToStore = (request: AfterSale) => request.afterType === RETURN && Boolean(orderOf(request).detail.pickup)

/**
 * Relies on the numbers in `STATE`: 0 to 3 are open and 4 to 7 are final. A new state has to
 * respect that split.
 */
export const isUndecided = ({ state }: AfterSale) => state < STATE.refunded
export const awaitsReview = ({ afterType, state }: AfterSale) => afterType === RETURN && state === STATE.new
/** Whether the buyer still has the goods. */
export const awaitsReturn = (request: AfterSale) =>
  request.afterType === RETURN && request.state === (isToStore(request) ? STATE.underWay : STATE.toPost)
/**
 * For a return to a store this holds together with `awaitsReturn`, since `underWay` covers both
 * the waiting and the handing in.
 */
export const awaitsReceipt = ({ afterType, state }: AfterSale) => afterType === RETURN && state === STATE.underWay
export const awaitsMoney = (request: AfterSale) =>
  request.afterType === REFUND ? isUndecided(request) : request.state === STATE.received
/**
 * A return can be withdrawn in states 0 to 2, but not once the goods have arrived.
 */
export const isWithdrawable = (request: AfterSale) =>
  request.afterType === REFUND ? isUndecided(request) : request.state < STATE.received

/** The largest refund. It includes postage only before the parcel is shipped. */
export function mostOf(order: MallOrder, lineIds: string[]): number {
  const hasPostage = order.detail.sentAt === undefined
  // Postage is kept per line, so a request for some lines counts only their share. The sample's
  // lines give 123 + 10 = 133 before shipping and 123 after it.
  const amounts = linesOf(order, lineIds).map((line) => line.orderAmount + (hasPostage ? (line.postageAmount ?? 0) : 0))
  return sumOf(amounts)
}

/** Moves a request to a state. Its lines carry the state too, and the order's state follows from them. */
export function moveTo(request: AfterSale, state: number, at = now()) {
  Object.assign(request, { state, changedAt: at })
  for (const line of linesOf(orderOf(request), request.lineIds))
    line.saleOrderAfter = { id: request.id, saleAfterStatus: state }
}

/** Files a request. The caller has checked it. */
export function openRequest(order: MallOrder, wish: Wish, at = now()): AfterSale {
  const request = { ...wish, id: newId(), orderId: order.id, state: STATE.new, createdAt: at, changedAt: at }
  kept().push(request)
  // The state is `new` already; this call is there to mark the order's lines.
  moveTo(request, STATE.new, at)
  return request
}

export function acceptReturn(request: AfterSale, at = now()) {
  request.returnBy = at + DAYS_TO_RETURN * DAY
  moveTo(request, isToStore(request) ? STATE.underWay : STATE.toPost, at)
}

export function postBack(request: AfterSale, shipment: AfterSale['shipment'], at = now()) {
  request.shipment = shipment
  moveTo(request, STATE.underWay, at)
}

/** Pays an amount back, but never more than is left of the payment, which a coupon of the cashier may have lowered. */
export function approve(request: AfterSale, amount = request.amount, at = now()) {
  const order = orderOf(request)
  // Must be gathered before `approved` is set below, or this refund would count against itself.
  // Requests without a payout take nothing off.
  const paidOut = kept().flatMap(({ orderId, approved }) => (orderId === order.id ? [approved] : []))
  // With 133 asked and 120 paid, 120 goes back. A further request on that order would then get 0.
  request.approved = Math.min(toCents(amount), less(paidAmount(order), ...paidOut))
  if (order.detail.held && order.detail.payPoints) addPoints(order.customerId, order.detail.payPoints)
  moveTo(request, STATE.refunded, at)
}

export function reject(request: AfterSale, objection: string, at = now()) {
  request.objection = objection
  moveTo(request, STATE.rejected, at)
}

export function closeUnreturned() {
  // A missing `returnBy` compares as false, so only accepted returns can match. The move is dated
  // to the deadline, which makes the result the same however late this runs, and a second run
  // finds nothing more to close.
  for (const request of kept())
    if (request.returnBy! <= now() && awaitsReturn(request)) moveTo(request, STATE.overdue, request.returnBy)
}

/** The address for returns: the merchant's first store, or the warehouse of a merchant without one. */
function returnAddress({ detail }: MallOrder): MaterialOrderExpress {
  // Without a store every field falls back to the warehouse. An empty phone falls back too,
  // because of `||`.
  const store = stores.find(({ businessId }) => businessId === detail.businessId)
  return {
    receiveUserName: `${detail.businessName}售後部`,
    receivePhoneAreaCode: '00853',
    receivePhone: store?.phone || '28430066',
    receiveProvinceName: '澳門特別行政區',
    receiveCityName: store?.region ?? '澳門半島',
    receiveCountyName: store ? '' : '花地瑪堂區',
    receiveAddress: store?.address ?? '慕拉士大馬路 185 號工業中心 6 樓',
  }
}

function shownReturn(request: AfterSale, order: MallOrder) {
  const returnLimitTime = request.returnBy === undefined ? undefined : timeText(request.returnBy)
  const { pickup } = order.detail
  if (pickup) return { experssType: 2, storeId: pickup.storeId, returnLimitTime }
  // The address appears only once the return is accepted, when there is a deadline. The buyer's
  // courier and number are added after posting.
  const afterExpress = returnLimitTime ? { ...returnAddress(order), ...request.shipment } : undefined
  return { experssType: 1, afterExpress, returnLimitTime }
}

/**
 * Joins the request with its order at the time of reading. The number is built from day and id:
 * request 12 of 10 March 2026 becomes A2026031012. Amounts become texts with two decimals, and the
 * fields about sending goods back are added for returns only.
 */
export function shownAfterSale(request: AfterSale): SaleOrderAfter {
  const { id, orderId, afterType, lineIds, photos = [], createdAt } = request
  const order = orderOf(request)
  const { businessName, expressType, saleOrderType, exchangeType, payPoints } = order.detail
  return {
    id,
    saleAfterNo: `A${timeText(createdAt, 'YYYYMMDD')}${id}`,
    afterType,
    saleAfterStatus: request.state,
    orderId,
    businessName,
    expressType,
    saleOrderType,
    exchangeType,
    saleOrderGoodsIds: lineIds.join(),
    saleOrderGoodsList: linesOf(order, lineIds),
    refundReason: request.reason,
    refundAmount: request.amount.toFixed(2),
    refundPoint: payPoints,
    refundDescribe: request.describe,
    refundFileIds: photos.map((photo) => photo.id).join(),
    refundFileIdsUrl: photos.map(({ fileUrl }) => fileUrl),
    checkRefundAmount: request.approved?.toFixed(2),
    checkRefundDescribe: request.objection,
    createTime: timeText(createdAt),
    updateTime: timeText(request.changedAt),
    ...(afterType === RETURN && shownReturn(request, order)),
  }
}
