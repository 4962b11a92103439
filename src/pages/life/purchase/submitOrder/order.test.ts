import { expect, it } from 'vitest'
import type { SubmitParam } from '@/features/deal/handOver'
import { couponParamsOf, isAmount, orderOf, withoutCoupon } from './order'

const deal: SubmitParam = {
  flashId: '',
  orderType: 1,
  serviceNames: '',
  businessId: 7,
  salePrice: 80,
  marketPrice: '120',
  appShowName: '雙人套餐',
  saleGoodsId: 11,
  goodsId: 12,
  saleId: 13,
  isNeedBook: '0',
}

it.each([
  [0, true],
  ['0', false],
  ['0.00', true],
  [216, true],
  ['216.5', true],
  ['1,216.50', true],
  ['216.505', false],
  ['0216', false],
  [-1, false],
  ['', false],
  [null, false],
])('takes %j for an amount: %s', (value, is) => expect(isAmount(value)).toBe(is))

it('sends every sum, and no field that has no value', () => {
  const coupon = { userCouponId: 5, userCouponAmount: 24, orderTotalAmount: 216 }
  expect(orderOf({ ...deal, day: '', useTime: null as never }, { quantity: 3, coupon, remark: '' })).toStrictEqual({
    quantity: 3,
    totalAmount: 240,
    orderAmount: 216,
    userCouponId: 5,
    userCouponAmount: 24,
    amount: 360,
    boothFlashId: '',
    businessId: 7,
    discountAmount: 120,
    unitPrice: 80,
    saleGoodsId: 11,
    saleId: 13,
    goodsId: 12,
    isNeedBook: 0,
    orderType: 1,
    remark: '',
  })
})

it('reckons in exact decimals, and names the chosen day in both requests', () => {
  const dated = { ...deal, salePrice: 19.9, marketPrice: 20.1, day: '2026-03-13', storeId: 53, useTime: '17:30-19:30' }
  expect(orderOf(dated, { quantity: 3, coupon: withoutCoupon(dated, 3), remark: '靠窗' })).toMatchObject({
    totalAmount: 59.7,
    orderAmount: 59.7,
    amount: 60.3,
    discountAmount: 0.6,
    userCouponId: '',
    useDate: '2026-03-13',
    useStoreId: 53,
    useTime: '17:30-19:30',
  })
  expect(couponParamsOf(dated, 3)).toMatchObject({ quantity: 3, useDate: '2026-03-13' })
  expect(couponParamsOf({ ...deal, day: '' }, 1)).not.toHaveProperty('useDate')
})
