/*
 * Exercises after-sale requests from both sides: the buyer's through the calls of the mall's API,
 * the merchant's by calling `acceptReturn` and `approve` directly. Each test starts from a reset
 * world, a fixed date and one passenger, then makes orders at a chosen stage and reads back codes,
 * messages and states. A successful `add` replies with the new request's id in `msg`, the same
 * field that holds the text of a refusal, so many tests take `msg` as the id.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { SaleOrderAfter } from '../../src/common/api/mall'
import { askAs, passengerWith } from '../../tests/back-end'
import { DAY } from '../clock'
import { registerFile } from '../files/files'
import { pointsOf } from '../membership/points'
import type { Customer } from '../passengers'
import { resetWorld } from '../world'
import { acceptReturn, afterSales, approve } from './afterSales'
import { placeAfterSales } from './afterSaleSamples'
import { type MallOrder, placeBatch, statusOf } from './orders'
import { type Stage, sampleParcel } from './orderSamples'

let passenger: Customer

beforeEach(() => {
  // Only `Date` is faked. It stands still until a test moves it, while real timers and promises
  // keep working for the awaited calls.
  vi.useFakeTimers({ now: new Date('2026-03-10T12:00'), toFake: ['Date'] })
  resetWorld()
  passenger = passengerWith('66000001')
})

afterEach(() => void vi.useRealTimers())

/**
 * Without a body the method stays undefined and is left to `askAs`. With one, `add` is a POST and
 * the other calls are PUTs.
 */
const ask = (call: string, body?: object, who = passenger) =>
  askAs(who, `bizLifeMaterialSaleOrderAfter/${call}`, body, body && (call === 'add' ? 'POST' : 'PUT'))

const lineIds = ({ detail }: MallOrder) => detail.materialSaleOrderGoodsList.map(({ id }) => id)
const shown = async (id: string): Promise<SaleOrderAfter> => (await ask(`getInfo/${id}`)).data

/**
 * Asks by default for a refund of MOP 0.00 on all lines of the order. `changes` is spread last, so
 * it can replace any field, even the line ids.
 */
function apply(order: MallOrder, changes: object = {}, who = passenger) {
  const wish = { afterType: '1', refundReason: '不想要了', refundAmount: '0.00', refundPoint: '' }
  return ask('add', { orderId: order.id, saleOrderGoodsIds: lineIds(order).join(), ...wish, ...changes }, who)
}

// The sample's lines cost MOP 123 after the coupon, and the postage is MOP 10.
it.each<[string, Stage, object, string | number]>([
  ['all with postage before shipping', 'paid', { refundAmount: '133.00' }, 200],
  ['more than that', 'paid', { refundAmount: '133.01' }, '退款金額超過可退金額'],
  ['the goods after shipping', 'sent', { refundAmount: '123.00', afterType: '2' }, 200],
  ['postage after shipping', 'sent', { refundAmount: '123.01' }, '退款金額超過可退金額'],
  ['less than nothing', 'paid', { refundAmount: '-1' }, '退款金額有誤'],
  ['points that were never paid', 'paid', { refundPoint: 100 }, '退回積分有誤'],
  ['a return of what was never sent', 'paid', { afterType: '2' }, '尚未發貨或提貨，只能申請退款'],
  ['a line of another order', 'paid', { saleOrderGoodsIds: '1' }, '售後商品不存在'],
  ['no reason', 'paid', { refundReason: '' }, '缺少參數：refundReason'],
  ['a gap among the photos', 'paid', { refundFileIds: ',' }, '憑證照片有誤'],
  ['an unpaid order', 'unpaid', {}, '該訂單不支持申請售後'],
  ['an order that is put away', 'completed', {}, '該訂單不支持申請售後'],
])('a request for %s', async (_, stage, changes, outcome) => {
  // The last column of the table is 200 for a success and the message for a refusal. MOP 133 is
  // 123 + 10, so 133.01 fails by one cent before shipping, and 123.01 does after it.
  const { code, msg } = await apply(sampleParcel(passenger, stage), changes)
  expect(code === 200 ? code : msg).toBe(outcome)
})

it('takes no request once the window has closed, nor with what belongs to somebody else', async () => {
  expect((await apply(sampleParcel(passenger, 'received', { age: 20 * DAY }))).msg).toBe('已超過售後申請期限')
  const [order, other] = [sampleParcel(passenger, 'received'), passengerWith('66000002')]
  expect((await apply(order, {}, other)).msg).toBe('訂單不存在')
  // Here the order is the passenger's own, but the photo was registered by the other one.
  expect((await apply(order, { refundFileIds: registerFile('/a.png', other.id).id })).msg).toBe('憑證照片有誤')
  const { msg: id } = await apply(order)
  expect((await ask(`getInfo/${id}`, undefined, other)).msg).toBe('售後單不存在')
  expect((await ask('cancelAfter', { id }, other)).msg).toBe('售後單不存在')
})

it('locks lines until their request is withdrawn, and the order follows when all are claimed', async () => {
  const order = sampleParcel(passenger, 'paid')
  // The sample order has two lines, so each gets a request of its own.
  const [first, second] = lineIds(order).map((id) => ({ saleOrderGoodsIds: String(id) }))
  const { msg: id } = await apply(order, first)
  // One claimed line is enough to refuse a request for both, yet the order keeps status 20 while
  // the other line is free.
  expect([(await apply(order)).code, statusOf(order)]).toEqual([500, 20])
  await apply(order, second)
  expect(statusOf(order)).toBe(40)
  await ask('cancelAfter', { id })
  // The second withdrawal fails because the request is no longer open. The status is back at 20,
  // as one line is free again.
  expect([(await ask('cancelAfter', { id })).code, statusOf(order)]).toEqual([500, 20])
  await apply(order, first)
  // Three requests exist by now and the withdrawn one is the oldest. The newest two are therefore
  // the open ones that cover both lines.
  for (const request of afterSales().slice(0, 2)) approve(request)
  expect([(await apply(order, first)).code, statusOf(order)]).toEqual([500, 50])
})

it('closes a return whose goods stay away, but not one that was posted', async () => {
  const orders = [{}, {}, { pickup: true }].map((sample) => sampleParcel(passenger, 'sent', sample))
  const ids: string[] = []
  // The requests are made one after another, so that `ids` keeps the order of `orders`.
  for (const order of orders) ids.push((await apply(order, { afterType: '2' })).msg)
  const post = async (id?: string) => (await ask('submitExpress', { id, expressName: '郵政', expressNo: '7' })).code
  // Nothing can be posted before the merchant has accepted the return.
  expect(await post(ids[0])).toBe(500)
  for (const request of afterSales()) acceptReturn(request)
  // The first parcel can be posted once only. The third order was picked up at a store, so its
  // return has no parcel to post.
  expect([await post(ids[0]), await post(ids[0]), await post(ids[2])]).toEqual([200, 500, 500])
  // Exactly seven days later the deadline counts as reached. The posted return stays at 2; the
  // unposted one and the one due at the store go to 7.
  vi.setSystemTime(Date.now() + 7 * DAY)
  const requests = await Promise.all(ids.map(shown))
  expect(requests.map(({ saleAfterStatus }) => saleAfterStatus)).toEqual([2, 7, 7])
})

it('gives points back, and no more money than was paid', async () => {
  const before = pointsOf(passenger)
  const pickup = { storeId: 51, userName: '陳', areaCode: '00853', phone: '66123456' }
  const [redeemed] = placeBatch(passenger, [{ businessId: 61, pickup, lines: [{ goodsId: 4511, quantity: 1 }] }])
  await apply(redeemed!, { refundPoint: redeemed!.detail.payPoints })
  // The request alone gives nothing back; the points return with the approval.
  expect(pointsOf(passenger)).toBeLessThan(before)
  approve(afterSales()[0]!)
  expect(pointsOf(passenger)).toBe(before)

  const order = sampleParcel(passenger, 'paid')
  // Lowers the payment below the MOP 133 that the lines and postage allow, so the approval has to
  // stop at 120.
  order.payment!.amount = 120
  const { msg: id } = await apply(order, { refundAmount: '133.00' })
  approve(afterSales()[0]!)
  expect((await shown(id)).checkRefundAmount).toBe('120.00')
})

it('fills an account with requests in every state', async () => {
  placeAfterSales(passenger)
  const rows: SaleOrderAfter[] = (await ask('list?pageNum=1&pageSize=20')).rows
  // Newest first, the samples happen to run through the states in rising order, with 0 and 2
  // twice. A page of 20 holds them all.
  expect(rows.map(({ saleAfterStatus }) => saleAfterStatus)).toEqual([0, 0, 1, 2, 2, 3, 4, 5, 6, 7])
})
