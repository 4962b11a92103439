/*
 * Checks where `wordsOf` cuts: between letters and digits, and before a capital that follows a
 * small letter.
 */
import { expect, it } from 'vitest'
import { wordsOf } from './words'

it.each([
  ['Full160subtract20', ['Full', '160', 'subtract', '20']],
  ['Full400 8.8discount', ['Full', '400 8.8', 'discount']],
  ['CouponBuy', ['Coupon', 'Buy']],
  ['滿MOP160減20', ['滿MOP160減20']],
])('parts %s', (text, words) => expect(wordsOf(text)).toEqual(words))
