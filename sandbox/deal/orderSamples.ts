/*
 * Puts sample deal orders into the states that are hard to reach by hand, and lists all orders as
 * text. One kind of button places and pays for a new order; the other acts as the merchant on an
 * order that exists. Both work through the functions of `orders.ts`, so samples follow the same
 * rules as real purchases, and both lead to the order's page.
 */
import type { TravelerContact } from '../../src/common/api/purchase'
import { pageUrl } from '../../src/shell/address'
import type { Button, List } from '../business'
import { bookPayment } from '../order/book'
import { type State, stateButtons } from '../order/states'
import type { Customer } from '../passengers'
import { DEAL, dayText, dealOf, lowestPrice } from './catalogue'
import {
  type DealOrder,
  type Purchase,
  VOUCHER,
  confirm,
  dealOrders,
  expire,
  finishRefund,
  issueVouchers,
  placePurchase,
  redeem,
  statusOf,
  vouchersIn,
} from './orders'
import { storeOf } from './stores'

// prettier-ignore
const FAMILY: TravelerContact[] = [
  { contactName: '陳嘉欣', contactFirstName: 'CHAN', contactLastName: 'KA IAN', cardType: '2', cardNo: '51234567', contactBirthday: '1988-05-21' },
  { contactName: '陳子朗', contactFirstName: 'CHAN', contactLastName: 'CHI LONG', cardType: '3', cardNo: 'MA0876543', contactBirthday: '2017-09-02', contactGuardian: '陳嘉欣', contactGuardianFirstName: 'CHAN', contactGuardianLastName: 'KA IAN' },
]

/** Places an unpaid order of a deal's first package, with all that the deal asks for when buying. */
export function placeSamplePurchase(passenger: Customer, saleId: number = DEAL.dailyLimit, quantity = 1) {
  // An unknown `saleId` throws here, as `placePurchase` expects a wish that has been checked.
  const { packages, stores, extent } = dealOf(saleId)!
  const wish = { saleId, saleGoodsId: packages[0]!.id, quantity, unitPrice: lowestPrice(packages[0]!) }
  // Only a deal with `isNeedBook` 1 has its day chosen when buying; the others need no visit or
  // party.
  if (extent.isNeedBook !== 1) return placePurchase(passenger, wish)
  // Takes the last slot of the deal's list, or none if it has no slots.
  const visit = { useStoreId: stores[0]!.id, useDate: dayText(5), useTime: extent.canUseTimes?.split(',').at(-1) }
  // There are only two sample travellers. With three vouchers the third has no traveller at its
  // place, and `book` gives it the first one.
  const travellers = FAMILY.slice(0, extent.multiContactsFlag === 1 ? quantity : 1)
  const party = { travellers, contactPhone: '0085366123456', contactEmail: 'kaian@example.com' }
  return placePurchase(passenger, {
    ...wish,
    ...visit,
    ...(extent.contactsUser === 1 && party),
    remark: '請安排安靜的位置',
  })
}

const pageOf = (orderId: number) => pageUrl('/pages/order/groupPurchase/groupPurchase', { orderId })

function paidSample(
  name: string,
  title: string,
  saleId: number,
  quantity: number,
  then?: (order: DealOrder) => void,
): Button {
  return {
    name: `dealOrder.${name}`,
    title: `An order: ${title}`,
    press(passenger) {
      // The payment has to come first, because the vouchers share the amount that was paid. They
      // are issued at once, without waiting for the tick, so that `then` finds them in place.
      const order = placeSamplePurchase(passenger, saleId, quantity)
      bookPayment(order)
      issueVouchers(order)
      then?.(order)
      return pageOf(order.id)
    },
  }
}

/** A button with which the merchant acts on the newest order that is in the right state. */
function merchantButton(
  name: string,
  title: string,
  isFit: (order: DealOrder) => boolean,
  act: (order: DealOrder) => void,
): Button {
  return {
    name: `dealOrder.${name}`,
    title,
    press(passenger) {
      // If no order fits, nothing changes and no page is returned.
      const order = dealOrders.of(passenger).find(isFit)
      if (order) act(order)
      return order && pageOf(order.id)
    },
  }
}

/**
 * The numbers are those that `later` can hold. They also set the state of vouchers issued
 * afterwards: 40 gives refunding ones, 50 refunded, 60 and 70 used, and 20, 30 and 80 unused.
 */
const LATER: Record<string, Exclude<State<Purchase>, string>> = {
  toBeShipped: 20,
  toBeReceived: 30,
  refunding: 40,
  refunded: 50,
  completed: 60,
  used: 70,
  expired: 80,
}

/**
 * Asks for an unused voucher too, which `useOne` relies on when it takes the first.
 */
const isUsable = (order: DealOrder) => statusOf(order) === 10 && vouchersIn(order, VOUCHER.unused).length > 0
const isRefunding = (order: DealOrder) => vouchersIn(order, VOUCHER.refunding).length > 0
const useOne = (order: DealOrder) => redeem(order, vouchersIn(order, VOUCHER.unused)[0]!)
/**
 * Five vouchers get the states 0, 0, 1, 2 and 3, so fewer than five wouldn't show all four. The
 * order stays in state 10, as unused ones remain.
 */
const mixStates = ({ detail }: DealOrder) =>
  detail.vouchers.forEach((one, place) => (one.status = Math.max(0, place - 1)))

export const orderButtons: Button[] = [
  ...stateButtons('dealOrder', 'An order', (passenger) => placeSamplePurchase(passenger, 107, 3), pageOf, LATER),
  paidSample('issuing', 'just paid, its vouchers on their way', 107, 2, ({ detail }) => (detail.vouchers = [])),
  paidSample('mixed', 'vouchers in all four states', 110, 5, mixStates),
  paidSample('dated', 'for a day and a slot, which may be changed', DEAL.dated, 2),
  paidSample('travellers', 'with a traveller for each voucher', DEAL.travellers, 2),
  paidSample('toBook', 'to be booked', DEAL.bookedLater, 3),
  paidSample('toReserve', 'to be reserved', DEAL.reservation, 1),
  paidSample('toConfirm', 'to be confirmed by the merchant', DEAL.confirmed, 1),
  paidSample('confirmed', 'with a confirmation code', DEAL.confirmed, 1, confirm),
  merchantButton('confirm', 'The merchant confirms an order', (order) => statusOf(order) === 9, confirm),
  merchantButton('use', 'The counter takes a voucher', isUsable, useOne),
  merchantButton('finishRefund', 'A refund arrives', isRefunding, finishRefund),
  merchantButton('expire', 'An order expires', isUsable, expire),
]

function lineOf(order: DealOrder): string {
  const { orderGoods, vouchers, reservation } = order.detail
  // The names in `VOUCHER` stand in the order of their numbers, so a status serves as an index: 2
  // gives "refunding". A reordering there would break this.
  const shown = vouchers.map(({ ticket, status, bookUseDate, bookUseTime, contactName }) =>
    [ticket, Object.keys(VOUCHER)[status], bookUseDate, bookUseTime, contactName].filter(Boolean).join(' '),
  )
  // The store is taken out to be shown by name, and the other values are joined as they are.
  const { bookStore, ...visit } = reservation ?? {}
  const reserved = reservation && `reserved ${storeOf(bookStore)?.name} ${Object.values(visit).join(' ')}`.trim()
  const head = [order.number, `${orderGoods.saleName} × ${orderGoods.quantity}`, `state ${statusOf(order)}`]
  return [...head, ...shown, reserved].filter(Boolean).join(' · ')
}

export const orderList: List = {
  name: 'dealOrder.orders',
  title: 'Orders and their vouchers',
  // A function, so each call reads the orders afresh, those of all passengers included.
  lines: () => dealOrders.all().map((order) => ({ text: lineOf(order), open: pageOf(order.id) })),
}
