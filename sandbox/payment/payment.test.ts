import { beforeEach, expect, it } from 'vitest'
import { askAs, passengerWith } from '../../tests/back-end'
import { grant, heldCoupons } from '../coupons/coupons'
import { sandbox } from '../index'
import { mallOrders } from '../mall/orders'
import { placeSampleBatch } from '../mall/orderSamples'
import type { Customer } from '../passengers'
import { unpaidRide } from '../ride/samples'
import { resetWorld } from '../world'

let passenger: Customer

beforeEach(() => {
  resetWorld()
  passenger = passengerWith('66000001')
  grant(passenger, 'promotion')
})

const held = (couponId: number) => heldCoupons(passenger).find((coupon) => coupon.couponId === couponId)
const FARE = { orderType: 'CALL', businessType: 'CALL', payType: 2 }

const ask = (path: string, query: object, who = passenger) =>
  askAs(who, `${path}/payConfig?${new URLSearchParams({ ...query })}`)

async function pay({ data }: { data: { payOrderString: object } }) {
  const body = JSON.stringify({ operation: 'openPay', order: { payOrderString: JSON.stringify(data.payOrderString) } })
  const headers = { 'content-type': 'application/json' }
  return (await (await sandbox.request('/sandbox/paid', { method: 'POST', headers, body })).json()).code
}

it('takes both coupons off, spends them, and takes no money for a second request', async () => {
  const ride = unpaidRide(passenger, 50)
  const query = { ...FARE, orderId: ride.id, orderCustomerCouponId: held(3)!.id, payCustomerCouponId: held(41)!.id }
  const [first, second] = [await ask('livery', query), await ask('livery', query)]
  expect([await pay(first), await pay(second)]).toEqual([200, 500])
  expect(ride.payment).toMatchObject({ amount: 40, payType: 2 })
  expect([held(3)!.couponNumber, held(41)]).toEqual([2, undefined])
})

it('refuses a stranger, another bank’s coupon and a bank page without a way back', async () => {
  const query = { ...FARE, orderId: unpaidRide(passenger, 50).id }
  const answers = [
    await ask('livery', query, passengerWith('66000002')),
    await ask('livery', { ...query, payCustomerCouponId: held(43)!.id }),
    await ask('livery', { ...query, payType: 1 }),
  ]
  expect(answers.map(({ msg }) => msg)).toEqual(['訂單不存在', '優惠券不可用', '缺少參數：returnUrl'])
})

it('shares one payment among the orders of a batch', async () => {
  const query = { orderType: 'SHOP', businessType: 'SHOP', payType: 2, payCustomerCouponId: held(42)!.id }
  await pay(await ask('material/saleOrder', { ...query, orderId: placeSampleBatch(passenger).id }))
  expect(mallOrders.of(passenger).map(({ payment }) => payment?.amount)).toEqual([55.5, 77])
})
