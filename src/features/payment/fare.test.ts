import { expect, it } from 'vitest'
import { couponInfoOf, payAmount } from './fare'

it.each([
  ['20.00', 5, '15.00'],
  ['20.00', '19.89', '0.11'],
  ['20.00', '19.90', '0.10'],
  ['20.00', 19.95, '0.10'],
  ['20.00', 25, '0.10'],
  [35.5, 0, '35.50'],
  [0.05, 0, '0.10'],
  [0.05, undefined, '0.05'],
  ['12.3', undefined, '12.30'],
  [1.005, undefined, '1.01'],
  [20, 'unknown', '20.00'],
  [undefined, 5, ''],
  [null, 5, ''],
  ['', 5, ''],
  [null, undefined, ''],
])('a fare of %j with %j off leaves %j', (fare, amount, expected) => {
  expect(payAmount(fare, amount === undefined ? undefined : { id: 1, amount })).toBe(expected)
})

it('tells the cashier what is left to pay, and leaves the coupon its own discount', () => {
  const coupon = { id: 7, couponName: 'Rain', discountAmount: '5.00', amount: 5 }
  expect(couponInfoOf(20, coupon)).toEqual({ id: 7, couponName: 'Rain', amount: 5, discountAmount: '15.00' })
  expect(coupon.discountAmount).toBe('5.00')
  expect(couponInfoOf(20)).toEqual({ discountAmount: '20.00' })
})
