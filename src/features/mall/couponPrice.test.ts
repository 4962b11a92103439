import { expect, it } from 'vitest'
import { bestCouponOf, couponAfterAmount, willClaim } from './couponPrice'

const off = (discountValue: number | string, fullAmount?: number | string) => ({
  couponType: '1',
  discountValue,
  fullAmount,
})
const rate = (discountValue: number) => ({ couponType: '2', discountValue })

it.each([
  [12, rate(0.85), '10.20'],
  [10.05, rate(0.5), '5.03'],
  [1000, { ...rate(0.88), discountCapFlag: '1', discountCap: '80' }, '920.00'],
  [500, { ...rate(0.88), discountCapFlag: 1, discountCap: 80 }, '440.00'],
  [1000, { ...rate(0.88), discountCapFlag: 0, discountCap: 80 }, '880.00'],
  [12, off(15), '0.10'],
  [12, off(11.95), '0.10'],
  ['12', off('2.5', '12'), '9.50'],
  [12, off(0), '12.00'],
  [12, off(5, 20), undefined],
  [12, { couponType: 3, discountValue: 5 }, undefined],
  [12, undefined, undefined],
])('a piece of %s with %j costs %s', (price, coupon, expected) => {
  expect(couponAfterAmount(price, coupon)).toBe(expected)
})

it('takes only the first coupon for the best', () => {
  expect(bestCouponOf([off(5, 20), off(1)], 12)).toBeUndefined()
  expect(bestCouponOf([off(5, '20'), off(1)], 100)).toEqual(off(5, '20'))
})

it('claims on the way what is not held yet and fits the amount', () => {
  const coupons = [{ ...off(1), receivedValidEndTime: '2030-01-01 00:00:00' }, off(5, '100')]
  expect([99.99, 100].map((amount) => willClaim(coupons, amount))).toEqual([false, true])
})
