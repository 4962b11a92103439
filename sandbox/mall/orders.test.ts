/*
 * Checks how mall orders change state through payment, cancelling, requests on their lines and the
 * passing of time. Orders are made directly, by `placeBatch` or as sample parcels, and then
 * changed mostly through API calls, so both sides work on the same world. That world is reset
 * before each test, and `after` moves its clock.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { MaterialSaleOrder } from '../../src/common/api/mall'
import { askAs, passengerWith } from '../../tests/back-end'
import { DAY, MINUTE } from '../clock'
import { heldCoupons } from '../coupons/coupons'
import { pointsOf } from '../membership/points'
import type { Customer } from '../passengers'
import { resetWorld } from '../world'
import { goodsOf, stockOf } from './catalogue'
import { type MallOrder, placeBatch, statusOf } from './orders'
import { sampleParcel } from './orderSamples'

let passenger: Customer

beforeEach(() => {
  // Only `Date` is faked. Real timers keep running, so awaited calls can't hang on a timer that
  // nobody advances.
  vi.useFakeTimers({ now: new Date('2026-03-10T12:00'), toFake: ['Date'] })
  resetWorld()
  passenger = passengerWith('66000001')
})

afterEach(() => void vi.useRealTimers())

/**
 * The default for `who` is read at each call, so it is the passenger that `beforeEach` has just
 * made.
 */
const ask = (call: string, body?: object, who = passenger) => askAs(who, `material/saleOrder/${call}`, body)

/**
 * The jump comes before the request, so that the back end answers at the new time. Jumps add up
 * within a test.
 */
async function after(jump: number, { id }: MallOrder): Promise<MaterialSaleOrder> {
  vi.setSystemTime(Date.now() + jump)
  return (await ask(`getInfo/${id}`)).data
}

const pickup = { storeId: 51, userName: '阿明', areaCode: '00853', phone: '66000001' }
const [EGG_ROLLS, MUG, MUG_FOR_POINTS, UMBRELLA_FOR_POINTS] = [4021, 4041, 4511, 4521]
const stocks = () => [EGG_ROLLS, MUG].map((id) => stockOf(goodsOf(id)!.sku))

it.each(['cancelled', 'left unpaid'])(
  'a batch that is %s closes whole, and gives stock and coupon back once',
  async (end) => {
    // The passenger holds at least two of this coupon, so one is left after the batch spends one.
    const coupon = heldCoupons(passenger).find(({ couponNumber = 0 }) => couponNumber > 1)!
    const held = () => [...stocks(), heldCoupons(passenger).find(({ id }) => id === coupon.id)!.couponNumber!]
    const before = held()
    const wishes = [
      { businessId: 61, pickup, lines: [{ goodsId: EGG_ROLLS, quantity: 2, couponAmount: 5 }] },
      { businessId: 66, lines: [{ goodsId: MUG, quantity: 3, postageAmount: 20 }] },
    ]
    // Two egg rolls cost 60, less 5 by coupon: 55. Three mugs cost 240, plus 20 postage: 260.
    const orders = placeBatch(passenger, wishes, { couponId: coupon.id })
    expect(orders.map(({ amount }) => amount)).toEqual([55, 260])
    expect(held().map((count, place) => before[place]! - count)).toEqual([2, 3, 1])

    // The cancellation names the second order, yet the first must close too, since the batch
    // closes as a whole. The coupon is held by the first.
    if (end === 'cancelled') await ask('orderCancel', { orderId: orders[1]!.id, cancelReason: '不想買了' })
    await after(end === 'cancelled' ? 0 : 60 * MINUTE, orders[0]!)
    expect(orders.map(statusOf)).toEqual([90, 90])
    // The order is closed by now, so a second cancellation fails. The next line would show it if
    // stock or coupon had gone back twice.
    expect((await ask('orderCancel', { orderId: orders[0]!.id, cancelReason: '不想買了' })).code).toBe(500)
    expect(held()).toEqual(before)
  },
)

it('a redemption without cash is paid at once; one that is cancelled gives its points back', async () => {
  const redeem = (businessId: number, goodsId: number) =>
    placeBatch(passenger, [{ businessId, pickup, lines: [{ goodsId, quantity: 1 }] }])[0]!
  const orders = [redeem(61, MUG_FOR_POINTS), redeem(66, UMBRELLA_FOR_POINTS)]
  // The mug has no cash part, so it is paid at once (20). The umbrella still waits for its cash
  // (0), though its points are already taken.
  expect([...orders.map(statusOf), pointsOf(passenger)]).toEqual([20, 0, 280])
  for (const { id } of orders) await ask('orderCancel', { orderId: id, cancelReason: '不想買了' })
  // Cancelling doesn't touch the paid mug. The umbrella closes and returns its 500 points: 280 +
  // 500 = 780.
  expect([...orders.map(statusOf), pointsOf(passenger)]).toEqual([20, 90, 780])
})

it('a shipped order is received by itself, but not while a request is open', async () => {
  const [plain, disputed] = [sampleParcel(passenger, 'sent', { age: 0 }), sampleParcel(passenger, 'sent', { age: 0 })]
  // Only the first line gets a request. A line without one gives NaN, which fails `<= REFUNDED`,
  // so the order stays shipped instead of counting as refunding. Status 0 is below 4, so the
  // request is open and stops the automatic receipt.
  disputed.detail.materialSaleOrderGoodsList[0]!.saleOrderAfter = { id: 1, saleAfterStatus: 0 }
  expect((await after(9 * DAY, plain)).orderStatus).toBe(30)
  // Eleven days have now passed in all, 9 + 2, so the waiting time must end between the ninth and
  // the eleventh day.
  expect((await after(2 * DAY, plain)).orderStatus).toBe(60)
  expect(statusOf(disputed)).toBe(30)
})

// A request below 4 is open, 4 is refunded, and a higher one no longer counts. For 0 and 4 all
// lines are at most 4, so the order is refunding (40). With 4 and 6 one line is above, so it falls
// back to paid (20).
it.each([
  [[0, undefined], 20],
  [[0, 4], 40],
  [[4, 4], 50],
  [[4, 6], 20],
])('with its lines’ requests in %j an order is in %i', (claims, status) => {
  const order = sampleParcel(passenger, 'paid')
  for (const [place, saleAfterStatus] of claims.entries())
    if (saleAfterStatus !== undefined)
      order.detail.materialSaleOrderGoodsList[place]!.saleOrderAfter = { id: 1, saleAfterStatus }
  expect(statusOf(order)).toBe(status)
})

it('refuses a stranger, a step out of turn and another merchant’s store', async () => {
  const [unpaid, ready] = [
    sampleParcel(passenger, 'unpaid', { pickup: true }),
    sampleParcel(passenger, 'ready', { pickup: true }),
  ]
  const change = { selfPickupStoreId: 52, spUserName: '阿明', spAreaCode: '00853', spPhone: '66000001' }
  // Each call is refused and must leave its order as it was, because the later calls use the same
  // two orders again.
  const answers = [
    await ask('orderCancel', { orderId: unpaid.id, cancelReason: '不想買了' }, passengerWith('66000002')),
    await ask('orderCancel', { orderId: unpaid.id }),
    await ask(`confirmReceipt?id=${ready.id}`, {}),
    await ask('updatePickupInfo', { ...change, id: ready.id }),
    await ask('updatePickupInfo', { ...change, id: unpaid.id, selfPickupStoreId: 53 }),
  ]
  // The messages are compared, not just the codes, to prove that each call fails for its own
  // reason. A stranger is told that the order doesn't exist.
  expect(answers.map(({ msg }) => msg)).toEqual([
    '訂單不存在',
    '缺少參數：cancelReason',
    '訂單狀態已變更，無法確認收貨',
    '只有待付款的訂單可以修改',
    '自提門店不存在',
  ])
})
