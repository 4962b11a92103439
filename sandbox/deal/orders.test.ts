/*
 * Tests deal orders through the calls that the app makes, from purchase to refund, expiry and
 * booking. Each test starts from a reset world at a fixed noon and lets time pass by moving the
 * clock. `paid` gives most tests a paid order with its vouchers; `after` moves the clock and reads
 * the order back. Refusals are recognised by their exact text.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { PurchaseOrder } from '../../src/common/api/purchase'
import { askAs, passengerWith } from '../../tests/back-end'
import { DAY, MINUTE, SECOND } from '../clock'
import { heldCoupons } from '../coupons/coupons'
import { bookPayment } from '../order/book'
import type { Customer } from '../passengers'
import { resetWorld } from '../world'
import { DEAL, dayText, dealOf, stockOf } from './catalogue'
import { type DealOrder, boughtToday, placePurchase } from './orders'
import { placeSamplePurchase } from './orderSamples'

let passenger: Customer

beforeEach(() => {
  // Only `Date` is faked, so promises and timers still run. The clock is set before the world is
  // reset, so that whatever the reset dates falls on the fixed day.
  vi.useFakeTimers({ now: new Date('2026-03-10T12:00'), toFake: ['Date'] })
  resetWorld()
  passenger = passengerWith('66000001')
})

afterEach(() => void vi.useRealTimers())

const ask = (call: string, body?: object, who = passenger) => askAs(who, `life/saleOrder/${call}`, body)

async function after(jump: number, { id }: DealOrder): Promise<PurchaseOrder> {
  // The clock has to move before the call, whose answer then shows what the time has brought.
  vi.setSystemTime(Date.now() + jump)
  return (await ask(`getInfo/${id}`)).data
}

async function paid(saleId: number, quantity: number, amount?: number) {
  const order = placeSamplePurchase(passenger, saleId, quantity)
  bookPayment(order, amount ? { amount } : {})
  // Vouchers are issued two seconds after the payment, so three seconds are enough for them to be
  // there.
  const { ticket } = await after(3 * SECOND, order)
  return { order, ids: { orderId: order.id, orderNo: order.number }, numbers: ticket.map((one) => one.ticket) }
}

const packageOf = (saleId: number) => dealOf(saleId)!.packages[0]!

it.each(['cancelled', 'left unpaid'])('gives stock, coupon and the daily limit back when %s', async (end) => {
  const pack = packageOf(DEAL.dailyLimit)
  const coupon = () => heldCoupons(passenger).find(({ couponId }) => couponId === 3)!
  const held = () => [stockOf(pack), coupon().couponNumber, boughtToday(passenger, DEAL.dailyLimit)]
  const wish = { saleId: DEAL.dailyLimit, saleGoodsId: pack.id, quantity: 2, unitPrice: 168 }
  const order = placePurchase(passenger, { ...wish, coupon: { id: coupon().id, off: 5 } })
  // Two at 168 less the coupon's 5 make 331. Stock falls from 200 to 198 and the coupons from 3 to
  // 2, while two pieces count towards the day's limit.
  expect([order.amount, ...held()]).toEqual([331, 198, 2, 2])

  const cancel = (who?: Customer) => ask('orderCancel', { orderId: order.id, cancelReason: 1 }, who)
  // Another passenger's attempt has to fail and leave the order open.
  expect((await cancel(passengerWith('66000002'))).code).toBe(500)
  if (end === 'cancelled') await cancel()
  // The 13 minutes have to exceed the time after which unpaid orders close.
  expect((await after(end === 'cancelled' ? 0 : 13 * MINUTE, order)).orderStatus).toBe(90)
  // A closed order can't be cancelled again, or stock and coupon would come back twice.
  expect((await cancel()).code).toBe(500)
  expect(held()).toEqual([200, 3, 0])
})

it('refunds no more than was paid, and each voucher once', async () => {
  // 100 shared by three gives 33.33, 33.33 and 33.34, the last voucher taking the odd cent.
  const { order, ids, numbers } = await paid(107, 3, 100)
  const refund = async (refundAmount: number, vouchers: string[]) => {
    const what = { refundAmount, ticketNumber: vouchers.length, ticketIds: vouchers.join() }
    return (await ask('orderRefund', { ...ids, ...what, refundReason: 31 })).msg
  }
  expect(await refund(66.67, numbers.slice(0, 2))).toBe('退款金額有誤')
  expect(await refund(66.66, numbers.slice(0, 2))).toBe('操作成功')
  // The second voucher is already being refunded, so the request fails on the voucher before its
  // amount is looked at.
  expect(await refund(66.67, numbers.slice(1))).toBe('券碼不可用')
  // One unused voucher keeps the order at 10. Once that is refunded too, the order goes to 40, and
  // to 50 when the money arrives a day later.
  expect((await after(0, order)).orderStatus).toBe(10)
  expect(await refund(33.34, numbers.slice(2))).toBe('操作成功')
  expect((await after(0, order)).orderStatus).toBe(40)
  expect((await after(DAY, order)).orderStatus).toBe(50)
})

it.each([
  ['waits for the request', 107, 91, 80],
  ['is refunded by itself', DEAL.oneName, 6, 40],
])('lets an order expire that %s', async (_, saleId, days, state) => {
  const { order } = await paid(saleId, 1)
  // State 80 leaves the vouchers for the passenger to claim. State 40 means that expiry began the
  // refund itself; its day of waiting counts from the moment the expiry is handled, so the order
  // isn't at 50 yet.
  expect((await after(days * DAY, order)).orderStatus).toBe(state)
})

it('has the merchant confirm with a code in place of a QR code, and refuses what is not refundable', async () => {
  const { order, ids, numbers } = await paid(DEAL.confirmed, 1)
  const refund = { ...ids, refundAmount: 688, ticketNumber: 1, ticketIds: numbers[0], refundReason: 31 }
  expect((await after(0, order)).orderStatus).toBe(9)
  // State 9 alone doesn't rule out a refund, so the refusal comes from the deal's own terms.
  expect((await ask('orderRefund', refund)).msg).toBe('該訂單不可退款')
  const confirmed = { orderStatus: 10, qrCodeFile: '', ticket: [{ confirmCode: expect.stringMatching(/^CF/) }] }
  // The merchant confirms 45 seconds after the payment, so a minute is enough.
  expect(await after(MINUTE, order)).toMatchObject(confirmed)
})

const TRAVELLER = {
  contactName: '陳',
  contactFirstName: 'CHAN',
  contactLastName: 'KA',
  cardType: '2',
  cardNo: '51234567',
}
const PHONE = { contactPhone: '0085366123456' }

// Each row changes one part of a booking that is otherwise valid, and the first changes nothing.
// The changes are functions so that `dayText` runs under the fake clock and not while the table is
// built.
it.each<[string, () => object]>([
  ['操作成功', () => ({})],
  ['該門店不適用', () => ({ useStoreId: 51 })],
  ['該日期不可預訂', () => ({ useDate: dayText(0) })],
  ['該時段不可預訂', () => ({ useDate: dayText(3) })],
  ['該日期庫存不足', () => ({ useDate: dayText(6) })],
  ['請選擇使用時段', () => ({ useTime: undefined })],
  ['出行人信息不完整', () => ({ contactList: [] })],
  ['券碼不可用', () => ({ ticketNos: ['1'] })],
])('answers a booking with %s', async (answer, change) => {
  const { ids, numbers } = await paid(DEAL.bookedLater, 2)
  const visit = { useStoreId: 56, useDate: dayText(2), useTime: '11:00-12:00' }
  const party = { contactList: [TRAVELLER], ...PHONE, contactEmail: 'a@example.com' }
  const what = { ...ids, goodsId: packageOf(DEAL.bookedLater).goodsId, bookNum: 1, ticketNos: [numbers[0]] }
  // The change is spread last so that it overrides the valid values.
  expect((await ask('submitTicketUseTime', { ...what, ...visit, ...party, ...change() })).msg).toBe(answer)
})

it('moves the stock with a change of date, and leaves it where the new day is full', async () => {
  const { ids } = await paid(DEAL.dated, 2)
  const pack = packageOf(DEAL.dated)
  // One voucher is counted and none is named, yet both move, because a change of date takes all
  // unused vouchers.
  const what = { ...ids, goodsId: pack.goodsId, useStoreId: 53, bookNum: 1, ticketNos: [], ...TRAVELLER, ...PHONE }
  const left = () => [5, 7].map((days) => stockOf(pack, { storeId: 53, date: dayText(days) }))
  const moveTo = async (days: number) => (await ask('submitTicketUseTime', { ...what, useDate: dayText(days) })).msg
  expect(await moveTo(6)).toBe('該日期庫存不足')
  // The sample is booked five days ahead, so two of that day's 20 are taken. The refused move has
  // to leave them taken; the next one frees them and takes two on day seven.
  expect(left()).toEqual([18, 20])
  expect(await moveTo(7)).toBe('操作成功')
  expect(left()).toEqual([20, 18])
})
