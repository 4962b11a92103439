/*
 * Checks the two calls that submit mall orders, one for cash and one for points. `group` builds
 * the part of a request for one merchant and `submit` wraps such parts into a whole one. The tests
 * then compare the answer with what was really taken: orders, stock, coupon, cart lines and
 * points.
 */
import { beforeEach, expect, it } from 'vitest'
import { askAs, passengerWith } from '../../tests/back-end'
import { heldCoupons } from '../coupons/coupons'
import { pointsOf } from '../membership/points'
import type { Customer } from '../passengers'
import { resetWorld } from '../world'
import { addressesOf } from './addresses'
import { addToCart, linesOf } from './cart'
import { goodsOf, stockOf } from './catalogue'
import { mallOrders } from './orders'

const [EGG_ROLLS, TART, MUG, FOR_POINTS] = [4021, 4031, 4041, 4511]
const PICKUP = { expressType: 2, selfPickupStoreId: 51, spUserName: '陳', spAreaCode: '00853', spPhone: '66123456' }
let passenger: Customer

beforeEach(() => {
  resetWorld()
  passenger = passengerWith('66000001')
})

const post = (path: string, body: object) => askAs(passenger, path, body)

/**
 * Takes the id of the cart line if the goods are in the cart, otherwise the id stays undefined, as
 * in the tests that don't fill the cart. `more` comes last, so it can replace the delivery and
 * postage.
 */
function group(goodsId: number, quantity: number, more: object) {
  const id = linesOf(passenger).find((line) => line.goodsId === goodsId)?.id
  const shoppingCartGoodsList = [{ id, goodsId, quantity }]
  const { businessId } = goodsOf(goodsId)!.product
  return { businessId, expressType: 1, postageAmount: '0.00', shoppingCartGoodsList, ...more }
}

/**
 * `more` follows the address, so a test can put in one that doesn't exist.
 */
const submit = (businessParamList: object[], more: object) =>
  post('material/saleOrder/submitOrder', {
    businessParamList,
    receiveAddressId: addressesOf(passenger)[1]!.id,
    ...more,
  })

/**
 * Looks the coupon up anew on each call, since its count changes with the order.
 */
const fiveOff = () => heldCoupons(passenger).find(({ couponId }) => couponId === 3)!

it('makes an order a merchant, and takes stock, coupon and cart lines once', async () => {
  addToCart(passenger, EGG_ROLLS, 2)
  addToCart(passenger, MUG, 3)
  const stock = stockOf(goodsOf(MUG)!.sku)
  // Built once, before the first submission, so that the second one repeats cart line ids that are
  // gone by then.
  const groups = [
    group(MUG, 3, { cartGoodsList: [], postageAmount: '20.00' }),
    group(EGG_ROLLS, 2, { cartGoodsList: [], ...PICKUP }),
  ]
  // Three mugs at 80 and two egg rolls at 30 make 300, less 5 by coupon 295. The postage of 20 is
  // in neither sum.
  const amounts = { customerCouponId: fiveOff().id, totalAmount: '300.00', orderAmount: '295.00' }
  const { data } = await submit(groups, amounts)
  expect((await submit(groups, amounts)).msg).toContain('購物車已更新')
  const orders = mallOrders.of(passenger).map(({ amount, detail }) => `${detail.batchId}: ${amount}`)
  // The coupon is shared out by price. The mugs bear 4 of the 5: 240 - 4 + 20 = 256. The egg rolls
  // bear 1: 60 - 1 = 59. Sorting makes the order of the book irrelevant.
  expect(orders.sort()).toEqual([`${data.batchId}: 256`, `${data.batchId}: 59`])
  expect([stockOf(goodsOf(MUG)!.sku), fiveOff().couponNumber, linesOf(passenger)]).toEqual([stock - 3, 2, []])
})

// The last two columns change the merchant's part and the whole request. One mug costs 80, not the
// 60 that is sent, yet the answer is about pickup, so that check must come before the one of the
// sums.
it.each<[string, number, number, object, object]>([
  ['運費有誤', EGG_ROLLS, 2, { postageAmount: '10.00' }, {}],
  ['運費有誤', EGG_ROLLS, 4, { postageAmount: '20.00' }, {}],
  ['訂單金額有誤', EGG_ROLLS, 2, PICKUP, { orderAmount: '55.00' }],
  ['優惠券不可用', EGG_ROLLS, 2, PICKUP, { customerCouponId: 1 }],
  ['庫存不足', EGG_ROLLS, 9999, PICKUP, {}],
  ['收貨地址不存在', EGG_ROLLS, 2, {}, { receiveAddressId: 1 }],
  ['暫不支持配送', TART, 6, {}, {}],
  ['不支持自提', MUG, 1, PICKUP, {}],
  ['自提門店不存在', EGG_ROLLS, 2, { ...PICKUP, selfPickupStoreId: 53 }, {}],
  ['提貨人信息不完整', EGG_ROLLS, 2, { ...PICKUP, spAreaCode: '0086' }, {}],
  ['商品不存在', FOR_POINTS, 1, PICKUP, { totalAmount: 0, orderAmount: 0 }],
])('refuses with %s', async (message, goodsId, quantity, ofGroup, ofOrder) => {
  const { msg } = await submit([group(goodsId, quantity, ofGroup)], { totalAmount: 60, orderAmount: 60, ...ofOrder })
  // A refused request must leave no order behind.
  expect([msg, mallOrders.of(passenger)]).toEqual([expect.stringContaining(message), []])
})

// The columns are the SKU, the points offered, the answer and the points really taken. An offer of
// 400 for goods that cost 500 is refused like a wrong sum.
it.each([
  [FOR_POINTS, 500, '操作成功', 500],
  [FOR_POINTS, 400, '訂單金額有誤', 0],
  [FOR_POINTS + 3, 300, '已達兌換上限', 0],
  [FOR_POINTS + 4, 1660, '積分不足', 0],
])('answers a redemption of %s for %s points with %s', async (goodsId, payPoints, message, taken) => {
  // Read before the request, so the last check holds whatever the passenger starts with.
  const points = pointsOf(passenger)
  const materialSaleOrderParam = { payPoints, orderAmount: 0, businessParamList: [group(goodsId, 1, PICKUP)] }
  const body = { saleId: 451, quantity: 1, orderType: 2, materialSaleOrderParam }
  expect((await post('pointsMallSaleOrder/submitOrder', body)).msg).toContain(message)
  expect(pointsOf(passenger)).toBe(points - taken)
})
