import { expect, it } from 'vitest'
import type { PayCoupon } from '@/common/api/coupon'
import type { PayChannel, PayDiscountTitle } from '@/common/api/pay'
import { amountAfter, channelOfCoupon, getMaxDiscount, isAmount, offeredChannels, usableCoupons } from './channels'

const all = [
  [1, 3],
  [5, 3],
  [2, 2],
  [4, 1],
  [3, 3],
].map(([id, type]) => ({ id, type }) as PayChannel)
const channels = offeredChannels(all, [{ payId: 2 } as PayDiscountTitle])

const coupon = (id: string, discountAmount: string, applicableValue: string, more = {}): PayCoupon => ({
  id,
  discountAmount,
  applicableValue,
  available: true,
  ...more,
})
const coupons = [
  coupon('A', '5', 'BOC_ONLINE,ICBC_ONLINE'),
  coupon('B', '20', 'BOC_ONLINE', { fullAmount: 60 }),
  coupon('C', '5', 'BOC_ONLINE'),
  coupon('D', '49.95', 'TAIFUNG_ONLNE', { fullAmount: '50.00' }),
  coupon('E', '30', 'ICBC_ONLINE', { available: false }),
  coupon('F', '40', 'ICBC_WECHAT_ONLINE,NEW_BANK'),
]

it('offers the channels that pay online and can be opened, each with its own lines', () => {
  expect(channels.map(({ id, payDiscountTitleList }) => [id, payDiscountTitleList.length])).toEqual([
    [1, 0],
    [2, 1],
    [3, 0],
  ])
})

it.each([
  [49.99, ['A', 'A', undefined]],
  [50, ['A', 'A', 'D']],
  ['100.00', ['B', 'A', 'D']],
])('finds the best coupon of each channel for MOP %s', (base, ids) => {
  const best = getMaxDiscount(channels, usableCoupons(coupons, base))
  expect(channels.map(({ id }) => best[id]?.couponId)).toEqual(ids)
})

it.each([
  ['A', 2],
  ['C', 1],
  ['F', undefined],
  [undefined, undefined],
])('the bound coupon %s chooses channel %s', (id, channelId) => {
  expect(channelOfCoupon(channels, coupons, id)).toBe(channelId)
})

it.each([
  [50, 49.95, 0.1],
  [20, 25, 0.1],
  ['20.05', '19.95', 0.1],
  [20, 19.8, 0.2],
  ['16.00', 5, 11],
  ['16.00', undefined, '16.00'],
])('MOP %s less %s is %s', (base, discount, amount) => expect(amountAfter(base, discount)).toBe(amount))

it.each([
  [0, true],
  ['12.30', true],
  ['', false],
  [undefined, false],
  ['NaN', false],
  [-1, false],
  [1.005, false],
])('%j can be paid: %s', (amount, isPayable) => expect(isAmount(amount)).toBe(isPayable))
