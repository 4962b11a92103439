/*
 * Answers the calls about an existing deal order: showing it, cancelling, refunding, booking
 * vouchers and reserving a table or visit. Each change is a plain function that checks the request
 * and returns the text of a refusal, or undefined once it has changed the order. `changing` wraps
 * such a function with what they share: reading the body, checking for missing fields and finding
 * the passenger's order.
 */
import type { PurchaseTicket } from '../../src/common/api/purchase'
import type { Calls } from '../business'
import { momentOf, now, timeText } from '../clock'
import { NO_SUCH_ORDER, closeOrder, less } from '../order/book'
import { forPassenger } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking } from '../reply'
import { dayText, returnStock, takeStock } from './catalogue'
import {
  NO_SUCH_STORE,
  type Refusal,
  hasStore,
  listOf,
  partyOf,
  refusalOfParty,
  refusalOfVisit,
  slotsOf,
} from './checks'
import { cancelReasons, refundReasons } from './labels'
import {
  type Booking,
  type DealOrder,
  VOUCHER,
  beginRefund,
  book,
  dealOrders,
  expiryOf,
  packageOf,
  shownPurchase,
  statusOf,
  visitOf,
  vouchersIn,
} from './orders'
import { shownStore } from './stores'

type Body = Record<string, unknown>

const NOT_NOW = '當前訂單狀態不可進行此操作'
const NO_SUCH_REASON = '原因不存在'
const NO_SUCH_VOUCHER = '券碼不可用'

/** The vouchers with these numbers. Nothing if a number is wrong or comes twice. */
function named(vouchers: PurchaseTicket[], numbers: unknown[], count: unknown) {
  const found = vouchers.filter(({ ticket }) => numbers.includes(ticket))
  // Numbers that repeat or match nothing make the list longer than what was found: two equal
  // numbers find one voucher, and 1 is not 2. The count sent along has to agree as well.
  return found.length > 0 && found.length === numbers.length && found.length === Number(count) ? found : undefined
}

function cancel(order: DealOrder, { cancelReason }: Body): Refusal {
  // The reason is checked first, so a wrong one leaves the order open.
  if (!cancelReasons.some(({ id }) => id === Number(cancelReason))) return NO_SUCH_REASON
  return closeOrder(order) ? undefined : NOT_NOW
}

function isRefundable(order: DealOrder): boolean {
  const { noUseRefund, refundTimeLimitFlag, refundTimeLimit, isApplyRefund } = order.detail.saleGoodsExtent
  // An order that has expired follows `isApplyRefund` alone; the terms below concern orders in
  // state 9 or 10.
  if (statusOf(order) === 80) return isApplyRefund === 1
  if (noUseRefund !== 1 || ![9, 10].includes(statusOf(order))) return false
  const expiry = expiryOf(order)
  // With the flag at 1, a refund has to be asked for at least `refundTimeLimit` days before the
  // last day. With a limit of 3 on 10 March, vouchers that end on the 13th can be refunded, those
  // that end on the 12th can't. Days written as year, month and day compare correctly as text.
  return refundTimeLimitFlag !== 1 || !expiry || dayText(Number(refundTimeLimit)) <= timeText(expiry, 'YYYY-MM-DD')
}

function refund(order: DealOrder, body: Body): Refusal {
  if (body.orderNo !== order.number) return NO_SUCH_ORDER
  if (!isRefundable(order)) return '該訂單不可退款'
  if (!refundReasons.some(({ id }) => id === Number(body.refundReason))) return NO_SUCH_REASON
  // Only unused vouchers are searched, so one that is used or already being refunded is refused
  // here.
  const vouchers = named(vouchersIn(order, VOUCHER.unused), listOf(body.ticketIds), body.ticketNumber)
  if (!vouchers) return NO_SUCH_VOUCHER
  // The amount has to equal the vouchers' shares exactly. Of 100 paid for three, the first two are
  // worth 33.33 each, so 66.66 passes and 66.67 doesn't.
  if (less(Number(body.refundAmount), ...vouchers.map(({ factAmount }) => factAmount)) !== 0) return '退款金額有誤'
  beginRefund(order, vouchers)
}

/** The vouchers of a booking. A change of date moves all unused vouchers, and keeps their time slot. */
function vouchersToBook(order: DealOrder, { ticketNos, bookNum }: Body) {
  const { isNeedBook, appModify } = order.detail.saleGoodsExtent
  const unused = vouchersIn(order, VOUCHER.unused)
  // The day belongs to the whole order here, so the voucher numbers in the request aren't
  // consulted.
  if (isNeedBook === 1) return appModify === 1 && unused.length > 0 ? unused : undefined
  // A voucher that has a date can't be booked a second time this way.
  const unbooked = unused.filter(({ bookUseDate }) => !bookUseDate)
  return isNeedBook === 2 && Array.isArray(ticketNos) ? named(unbooked, ticketNos, bookNum) : undefined
}

function bookVouchers(order: DealOrder, body: Body): Refusal {
  const { detail } = order
  const { deal, pack } = packageOf(order)
  if (statusOf(order) !== 10) return NOT_NOW
  if (Number(body.goodsId) !== pack.goodsId) return '商品不存在'
  // A request without a time falls back to the slot of the order's booking, which is how a change
  // of date keeps it.
  const { useStoreId, useDate, useTime = detail.booking.useTime } = body as Booking
  const booking = { useStoreId, useDate, useTime }
  const [vouchers, party] = [vouchersToBook(order, body), partyOf(deal.extent, body)]
  if (!vouchers) return NO_SUCH_VOUCHER
  const refusal = refusalOfParty(deal.extent, party, Number(body.bookNum)) ?? refusalOfVisit({ deal, pack }, booking)
  if (refusal) return refusal

  const before = visitOf(detail.booking)
  // The old day's stock goes back before the new day's is taken, so that a move within one day can
  // use the order's own pieces. If the new day is full, the old stock is taken again and the order
  // stays as it was.
  if (before) returnStock(pack, vouchers.length, before)
  if (!takeStock(pack, vouchers.length, visitOf(booking))) {
    if (before) takeStock(pack, vouchers.length, before)
    return '該日期庫存不足'
  }
  // Only an order whose day was chosen when buying has a booking of its own; otherwise the day is
  // written on the vouchers alone.
  if (before) detail.booking = booking
  // `place` counts within the vouchers being booked, so the first of them gets the first
  // traveller.
  vouchers.forEach((voucher, place) => book(voucher, place, booking, party))
}

function reserve(order: DealOrder, body: Body): Refusal {
  const { isPreBook, earlyBookDate, lastBookDate, bookTimes } = order.detail.saleGoodsExtent
  const { bookDate = '', bookTime = '', name = '', phone = '', remark = '' } = body as Record<string, string>
  // Each slot such as 11:00-14:00 becomes a pair of texts. Hours with two digits compare correctly
  // as text, and both ends of a slot are allowed.
  const slots = listOf(bookTimes).map((slot) => slot.split('-') as [string, string])
  if (body.orderNo !== order.number) return NO_SUCH_ORDER
  if (isPreBook !== 1 || statusOf(order) !== 10) return NOT_NOW
  if (!hasStore(packageOf(order).deal, body.bookStore)) return NO_SUCH_STORE
  // The first day is included and the last is not: with 1 and 7, bookings run from tomorrow to six
  // days ahead.
  if (bookDate < dayText(Number(earlyBookDate)) || bookDate >= dayText(Number(lastBookDate))) return '該日期不可預約'
  if (slots.length > 0 && !slots.some(([from, to]) => from <= bookTime && bookTime <= to)) return '該時間不可預約'
  if (bookTime && momentOf(`${bookDate} ${bookTime}`) < now()) return '該時間已過，請選擇其他時間'
  // The order stays in state 10, so a later reservation replaces this one.
  order.detail.reservation = { bookStore: Number(body.bookStore), bookDate, bookTime, name, phone, remark }
}

const changing = (change: (order: DealOrder, body: Body) => Refusal, needs: string[]) =>
  forPassenger(async (context, passenger) => {
    const body = await bodyOf(context)
    const missing = lacking(body, ['orderId', ...needs])
    if (missing) return refuseLacking(context, missing)
    // The search is limited to this passenger, so someone else's order is answered as one that
    // doesn't exist.
    const order = dealOrders.find(body.orderId, passenger)
    const refusal = order ? change(order, body) : NO_SUCH_ORDER
    return refusal ? refuse(context, refusal) : ok(context)
  })

const storesOf = (order: DealOrder) => packageOf(order).deal.stores.map((store) => shownStore(store))

export const orderCalls: Calls = (api) => {
  const at = (call: string) => `/prod-api/app/life/saleOrder/${call}`
  api.get(at('getInfo/:id'), dealOrders.answer(shownPurchase))
  api.get(at('getStoreInfo/:id'), dealOrders.answer(storesOf))
  api.get(
    at('getUseTimeRange/:id'),
    dealOrders.answer((order) => slotsOf(packageOf(order).deal)),
  )
  api.post(at('orderCancel'), changing(cancel, ['cancelReason']))
  api.post(
    at('orderRefund'),
    changing(refund, ['orderNo', 'ticketNumber', 'refundAmount', 'refundReason', 'ticketIds']),
  )
  api.post(at('submitTicketUseTime'), changing(bookVouchers, ['goodsId', 'useStoreId', 'useDate', 'bookNum']))
  api.post(at('orderBook'), changing(reserve, ['orderNo', 'bookStore', 'bookDate', 'name', 'phone']))
}
