import dayjs from 'dayjs'
import type { PurchaseOrder, PurchaseTicket, TravelerContact } from '../../src/common/api/purchase'
import { DAY, SECOND, momentOf, now, timeText } from '../clock'
import { appConfig } from '../config/settings'
import { giveBack, spend } from '../coupons/coupons'
import { type Order, type UsedCoupon, defineOrders, less, paidAmount, toCents } from '../order/book'
import type { Customer } from '../passengers'
import { picture } from '../picture'
import { qrPicture } from '../qrPicture'
import { dayText, dealOf, goodsOf, returnStock, takeStock } from './catalogue'

export const VOUCHER = { unused: 0, used: 1, refunding: 2, refunded: 3 } as const

export type Party = {
  /** One traveller for all vouchers, or one for each. */
  travellers?: TravelerContact[]
  contactPhone?: string
  contactEmail?: string
}
export type Booking = { useStoreId?: number | string; useDate?: string; useTime?: string }

export type Purchase = Pick<PurchaseOrder, 'orderType' | 'orderGoods' | 'saleGoods' | 'saleGoodsExtent' | 'remark'> & {
  /** The booked day of a deal whose day is chosen when buying. */
  booking: Booking
  party: Party
  coupon?: UsedCoupon
  /** Empty until the vouchers are issued. */
  vouchers: PurchaseTicket[]
  /** The order's state after the payment. */
  later?: 9 | 20 | 30 | 40 | 50 | 60 | 70 | 80
  /** The times at which the merchant confirms the order, the money is back, and the vouchers ran out early. */
  confirmsAt?: number
  refundsAt?: number
  expiredAt?: number
  reservation?: Record<'bookDate' | 'bookTime' | 'name' | 'phone' | 'remark', string> & { bookStore: number }
}
export type DealOrder = Order<Purchase>

const ISSUING = 2 * SECOND
const CONFIRMING = 45 * SECOND
const REFUNDING = DAY

export const packageOf = ({ detail }: DealOrder) => goodsOf(detail.orderGoods.goodsId)!
export const visitOf = ({ useStoreId, useDate }: Booking) =>
  useStoreId && useDate ? { storeId: useStoreId, date: useDate } : undefined
export const vouchersIn = ({ detail }: DealOrder, state: number) =>
  detail.vouchers.filter(({ status }) => status === state)

export const dealOrders = defineOrders<Purchase>({
  kind: 'SALE',
  letter: 'L',
  closeMinutes: () => Number(appConfig().saleOrderCloseTime),
  onPaid({ detail }) {
    if (detail.saleGoodsExtent.isNeedSure === 1) Object.assign(detail, { later: 9, confirmsAt: now() + CONFIRMING })
  },
  onClosed(order) {
    const { orderGoods, booking, coupon } = order.detail
    returnStock(packageOf(order).pack, orderGoods.quantity, visitOf(booking))
    if (coupon) giveBack(coupon.id)
  },
})

export const statusOf = ({ payment, closed, detail }: DealOrder) => (payment ? (detail.later ?? 10) : closed ? 90 : 0)

export type Wish = Booking &
  Party & {
    /** 1 a group sale, 2 a flash sale, 3 a booth sale */
    orderType?: number
    saleId: number
    saleGoodsId: number
    flashId?: number | string
    quantity: number
    unitPrice: number
    remark?: string
    coupon?: UsedCoupon
  }

/** Places an unpaid order. The caller has checked it. The order holds its stock and coupon until it is closed. */
export function placePurchase(passenger: Customer, wish: Wish): DealOrder {
  const { orderType = 1, quantity, coupon, remark, useStoreId, useDate, useTime } = wish
  const deal = dealOf(wish.saleId)!
  const pack = deal.packages.find(({ id }) => id === Number(wish.saleGoodsId))!
  const booking = deal.extent.isNeedBook === 1 ? { useStoreId, useDate, useTime } : {}
  const totalAmount = toCents(wish.unitPrice * quantity)
  const amount = less(totalAmount, coupon?.off)
  const named = { saleName: deal.name, saleFileIdsUrl: [picture(deal.picture)] }

  takeStock(pack, quantity, visitOf(booking))
  if (coupon) spend(coupon.id)
  return dealOrders.place(passenger, {
    amount,
    detail: {
      orderType,
      orderGoods: {
        ...named,
        goodsId: pack.goodsId,
        goodsName: pack.name,
        saleId: deal.id,
        boothFlashId: wish.flashId || undefined,
        quantity,
        totalAmount,
        orderAmount: amount,
      },
      saleGoods: { ...named, serviceNames: deal.labels.replaceAll(',', ' · ') },
      saleGoodsExtent: deal.extent,
      party: { travellers: wish.travellers, contactPhone: wish.contactPhone, contactEmail: wish.contactEmail },
      booking,
      remark,
      coupon,
      vouchers: [],
    },
  })
}

/** The pieces of a deal in today's orders that weren't closed. */
export const boughtToday = (passenger: Customer, saleId: unknown) =>
  dealOrders
    .of(passenger)
    .filter(({ closed, createdAt }) => !closed && timeText(createdAt, 'YYYY-MM-DD') === dayText())
    .filter(({ detail }) => detail.orderGoods.saleId === Number(saleId))
    .reduce((sum, { detail }) => sum + detail.orderGoods.quantity, 0)

/** Writes on a voucher where, when and by whom it is used. `place` is its index. */
export function book(voucher: PurchaseTicket, place: number, booking: Booking, party: Party) {
  const { travellers = [], contactPhone = voucher.contactPhone, contactEmail = voucher.contactEmail } = party
  const { useStoreId, useDate: bookUseDate, useTime: bookUseTime } = booking
  const traveller = travellers[place] ?? (voucher.contactName ? undefined : travellers[0])
  const visit = { bookUseStoreId: Number(useStoreId) || undefined, bookUseDate, bookUseTime }
  Object.assign(voucher, visit, traveller, { contactPhone, contactEmail })
}

/** Issues the vouchers. They share the amount that was paid, and the last one takes the odd cents. */
export function issueVouchers(order: DealOrder) {
  const { orderGoods, booking, party, vouchers, later } = order.detail
  if (vouchers.length > 0) return
  const [paid, { quantity }] = [paidAmount(order), orderGoods]
  const share = Math.floor(Math.round(paid * 100) / quantity) / 100
  // A sample order may be put into a late state before it has its vouchers.
  const states: Record<number, number> = {
    40: VOUCHER.refunding,
    50: VOUCHER.refunded,
    60: VOUCHER.used,
    70: VOUCHER.used,
  }
  for (let place = 0; place < quantity; place++) {
    const ticket = `880${order.id}${String(place + 1).padStart(4, '0')}`
    const factAmount = place === quantity - 1 ? less(paid, share * place) : share
    const voucher = { ticket, factAmount, status: states[later ?? 10] ?? VOUCHER.unused }
    book(voucher, place, booking, party)
    vouchers.push(voucher)
  }
}

/** The moment at which the vouchers run out; nothing if they never do. */
export function expiryOf({ createdAt, detail }: DealOrder): number | undefined {
  if (detail.expiredAt) return detail.expiredAt
  const { validPeriod, validPeriodValues = 0, validPeriodEndTime } = detail.saleGoodsExtent
  const afterPurchase = (days: number) => timeText(createdAt + days * DAY)
  const lastDays = [undefined, afterPurchase(0), afterPurchase(Number(validPeriodValues)), validPeriodEndTime]
  const lastDay = [...lastDays, detail.booking.useDate][Number(validPeriod)]
  return lastDay ? momentOf(dayjs(lastDay).format('YYYY-MM-DD 23:59:59')) : undefined
}

/** Sets the state of an order that has no unused voucher left. */
function settle(order: DealOrder) {
  const has = (state: number) => vouchersIn(order, state).length > 0
  if (!has(VOUCHER.unused)) order.detail.later = has(VOUCHER.refunding) ? 40 : has(VOUCHER.used) ? 70 : 50
}

export function confirm({ id, detail }: DealOrder) {
  for (const voucher of detail.vouchers) voucher.confirmCode = `CF${String((id * 7919) % 1_000_000).padStart(6, '0')}`
  detail.later = undefined
}

export function redeem(order: DealOrder, voucher: PurchaseTicket) {
  voucher.status = VOUCHER.used
  settle(order)
}

export function beginRefund(order: DealOrder, vouchers: PurchaseTicket[]) {
  const { pack } = packageOf(order)
  for (const voucher of vouchers) {
    const visit = visitOf({ useStoreId: voucher.bookUseStoreId, useDate: voucher.bookUseDate })
    voucher.status = VOUCHER.refunding
    if (visit) returnStock(pack, 1, visit)
    if (order.detail.saleGoodsExtent.isNeedBook !== 1) returnStock(pack, 1)
  }
  order.detail.refundsAt = now() + REFUNDING
  settle(order)
}

export function finishRefund(order: DealOrder) {
  for (const voucher of vouchersIn(order, VOUCHER.refunding)) voucher.status = VOUCHER.refunded
  order.detail.refundsAt = undefined
  settle(order)
}

/** Ends vouchers that have run out. With `isAutoRefund` 1, against its name, the passenger has to ask for the money. */
export function expire(order: DealOrder, at = now()) {
  const { isApplyRefund, isAutoRefund } = order.detail.saleGoodsExtent
  Object.assign(order.detail, { later: 80, expiredAt: at })
  if (isApplyRefund === 1 && isAutoRefund !== 1) beginRefund(order, vouchersIn(order, VOUCHER.unused))
}

const isPast = (moment = Infinity) => moment <= now()

export function advancePurchases() {
  for (const order of dealOrders.all()) {
    if (!order.payment) continue
    if (statusOf(order) === 9 || isPast(order.payment.at + ISSUING)) issueVouchers(order)
    if (statusOf(order) === 9 && isPast(order.detail.confirmsAt)) confirm(order)
    if (statusOf(order) === 10 && isPast(expiryOf(order))) expire(order, expiryOf(order))
    if (isPast(order.detail.refundsAt)) finishRefund(order)
  }
}

/**
 * The picture that the counter scans: the numbers of the vouchers that are left, or a code if the merchant confirms
 * orders.
 */
function qrCodeOf(order: DealOrder): string {
  const { vouchers, saleGoodsExtent } = order.detail
  if (vouchers.length === 0 || saleGoodsExtent.isNeedSure === 1) return ''
  const numbers = vouchersIn(order, VOUCHER.unused).map(({ ticket }) => ticket)
  return qrPicture(numbers.join() || order.number)
}

export function shownPurchase(order: DealOrder, { phone }: Customer): PurchaseOrder {
  const { id, number, createdAt, payment, detail } = order
  const { orderType, orderGoods, saleGoods, saleGoodsExtent, remark, booking, coupon, reservation } = detail
  const expiry = expiryOf(order)
  return {
    id,
    orderNo: number,
    orderType,
    saleName: saleGoods.saleName,
    saleGoods,
    saleGoodsExtent,
    remark,
    orderGoods: { ...orderGoods, excludeDates: packageOf(order).pack.excludeDates },
    orderStatus: statusOf(order),
    orderAmount: paidAmount(order),
    totalUserCouponAmount: toCents((coupon?.off ?? 0) + (payment?.payCoupon?.off ?? 0)),
    createTime: timeText(createdAt),
    orderTime: timeText(createdAt),
    customerPhone: phone,
    useDate: booking.useDate,
    useTime: booking.useTime,
    bookUseDate: booking.useDate ?? reservation?.bookDate,
    ticket: detail.vouchers,
    qrCodeFile: qrCodeOf(order),
    ...(payment && {
      payTime: timeText(payment.at),
      payType: payment.payType,
      transactionNo: payment.number,
      expirationTime: expiry === undefined ? undefined : timeText(expiry),
    }),
  }
}
