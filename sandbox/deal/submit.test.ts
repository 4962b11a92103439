/*
 * Runs orders and coupon lists through the sandbox's back end as one passenger, and checks the
 * answers. The submit helper builds an order whose sums fit the catalogue, and a test then changes
 * just what it wants to see refused or accepted. Coupon tests first ask for the list and then
 * spend what it offered. Stock, purchases and coupons are shared state, so the world is reset
 * before each test.
 */
import { beforeEach, expect, it } from 'vitest'
import type { OrderCoupon } from '../../src/common/api/coupon'
import { askAs, passengerWith } from '../../tests/back-end'
import { claim, grant, heldCoupons } from '../coupons/coupons'
import type { Customer } from '../passengers'
import { resetWorld } from '../world'
import { DEAL, dayText, dealOf, priceOn } from './catalogue'

const COFFEE = 104
let passenger: Customer

// The reset comes first, so that the passenger belongs to the world in which the test runs, and
// nothing bought or claimed in an earlier test counts.
beforeEach(() => {
  resetWorld()
  passenger = passengerWith('66000001')
})

const call = (path: string, body?: object) => askAs(passenger, path, body)

/** Submits a right order without a coupon, with some changes. */
function submit(saleId: number, changes: Record<string, unknown> = {}) {
  const { businessId, packages, extent } = dealOf(saleId)!
  const pack = packages[0]!
  // Quantity and day are read from the changes before the sums are made, so a test that buys 4
  // pieces still sends fitting amounts and is refused for the quantity alone.
  const quantity = Number(changes.quantity ?? 1)
  const unitPrice = priceOn(pack, changes.useDate as string | undefined)
  const [amount, totalAmount] = [pack.marketPrice * quantity, unitPrice * quantity]
  // The changes are spread last and win over the sums. A test that names a coupon must therefore
  // also give userCouponAmount and orderAmount, which aren't worked out again here.
  return call('life/saleOrder/submitOrder', {
    saleId,
    businessId,
    saleGoodsId: pack.id,
    goodsId: pack.goodsId,
    orderType: 1,
    isNeedBook: extent.isNeedBook,
    quantity,
    unitPrice,
    amount,
    totalAmount,
    discountAmount: amount - totalAmount,
    userCouponId: '',
    userCouponAmount: 0,
    orderAmount: totalAmount,
    ...changes,
  })
}

async function couponsFor(saleId: number, more: object = {}): Promise<OrderCoupon[]> {
  // Asks about the first package, the same one that submit orders, so the coupon's total fits the
  // order that follows.
  const wish = { saleId, saleGoodsId: dealOf(saleId)!.packages[0]!.id, quantity: 1, ...more }
  const query = new URLSearchParams({ businessType: 'SALE', orderType: '1', autoReceiveFlag: '1', ...(wish as object) })
  return (await call(`sysCustomerCoupon/listForOrder?${query}`)).data
}

const NAMES = { contactName: '陳大文', contactFirstName: 'CHAN', contactLastName: 'TAI MAN' }
const TRAVELLER = { ...NAMES, cardType: '1', cardNo: '12345678', contactBirthday: '1990-06-15' }
const CONTACT = { contactPhone: '0085366123456', contactEmail: 'chan@example.com' }
/**
 * A dinner carries its one guest's details on the order itself, while a stay lists its travellers
 * in contactList.
 */
const dinner = () => ({ ...TRAVELLER, ...CONTACT, useStoreId: 56, useDate: dayText(5), useTime: '20:00-22:00' })
const stay = () => ({ ...CONTACT, useStoreId: 56, useDate: dayText(5), contactList: [TRAVELLER] })

// The handler answers with the first reason it meets, so a row must not break a rule that is
// checked before its own. In the second row no coupon is named, so the order's own discount is 0
// and the claimed 5 is refused, although a sum lowered by a coupon may look right.
it.each<[string, number, Record<string, unknown>]>([
  ['訂單金額有誤，請重新下單', COFFEE, { orderAmount: 45 }],
  ['訂單金額有誤，請重新下單', COFFEE, { userCouponAmount: 5, orderAmount: 41 }],
  ['缺少參數：orderAmount', COFFEE, { orderAmount: '' }],
  ['優惠券不可用', COFFEE, { userCouponId: 1 }],
  ['購買數量有誤', COFFEE, { quantity: 0 }],
  ['不在搶購時段內', 105, { orderType: 2, boothFlashId: 71 }],
  ['商品已售罄', DEAL.soldOut, {}],
  ['商品已下架', DEAL.offSale, {}],
  ['今日最多還可購買 3 份', DEAL.dailyLimit, { quantity: 4 }],
  ['庫存不足，僅餘 2 份', DEAL.dated, { ...dinner(), quantity: 3 }],
  ['該時段不可預訂', DEAL.dated, { ...dinner(), useDate: dayText(4) }],
  ['出行人信息不完整', DEAL.travellers, { ...stay(), quantity: 2 }],
  ['出行人信息不完整', DEAL.travellers, { ...stay(), contactList: [{ ...TRAVELLER, contactBirthday: dayText(-900) }] }],
])('refuses with %s', async (reason, saleId, changes) => {
  expect((await submit(saleId, changes)).msg).toBe(reason)
})

// Stock is counted by store and day. Two pieces use up store 56 on that day, so one more is
// refused, while store 53 still sells on the same day.
it("takes the day's stock", async () => {
  expect((await submit(DEAL.dated, { ...dinner(), quantity: 2 })).code).toBe(200)
  expect((await submit(DEAL.dated, dinner())).msg).toBe('商品已售罄')
  expect((await submit(DEAL.dated, { ...dinner(), useStoreId: 53 })).code).toBe(200)
})

it("claims a deal's own coupon, and spends it with the order", async () => {
  const [best] = await couponsFor(DEAL.dailyLimit, { quantity: 2 })
  // Two pieces cost 336, and the coupon takes off 20, which leaves 316.
  expect(best).toMatchObject({ couponId: 4, available: true, orderTotalAmount: '316.00' })
  const changes = { quantity: 2, userCouponId: best!.id, userCouponAmount: 20, orderAmount: '316.00' }
  const { data } = await submit(DEAL.dailyLimit, changes)
  expect((await call(`life/saleOrder/getInfo/${data.id}`)).data).toMatchObject({ orderAmount: 316 })
  // A spent coupon must leave the passenger's held ones, or it could pay for a second order.
  expect(heldCoupons(passenger).map(({ id }) => id)).not.toContain(best!.id)
})

it('prices by the day, and names all four reasons', async () => {
  claim(passenger, 4)
  grant(passenger, 'signIn')
  const [best] = await couponsFor(DEAL.dated, { useDate: dayText(9) })
  // The price on that day is 498, from which 49.80 goes off and 448.20 is left.
  expect(best).toMatchObject({ couponId: 22, discountAmount: '49.80', orderTotalAmount: '448.20' })
  const rows = await couponsFor(COFFEE)
  // Coupons that don't fit are listed too, with their reason; one left out of the list would make
  // this lookup throw.
  const reasonOf = (id: number) => rows.find(({ couponId }) => couponId === id)!.unavailableReason
  expect([22, 21, 4, 6].map(reasonOf)).toEqual([1, 2, 3, 4])
})
