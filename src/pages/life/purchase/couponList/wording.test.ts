import { beforeAll, expect, it } from 'vitest'
import type { OrderCoupon } from '@/common/api/coupon'
import { loadTexts, setLocale } from '@/locale'
import { getReason, thresholdText } from './wording'

beforeAll(async () => {
  await loadTexts('/pages/life/purchase/couponList')
  await setLocale('zh-Hant')
})

it.each([
  [{ unavailableReason: '1', thresholdDifference: 12.5 }, '距使用門檻還差 MOP12.5'],
  [{ unavailableReason: 2, applicableValue: 'CALL,SALE' }, '僅限電召的士，吃喝玩樂業務可用'],
  [{ unavailableReason: 2, applicableValue: 'MOON' }, '僅限業務可用'],
  [{ unavailableReason: 2, applicableScope: 5 }, '僅限指定商家可用'],
  [{ unavailableReason: 2, applicableScope: 3 }, '僅限指定商品可用'],
  [{ unavailableReason: 3, applicableScope: 5 }, '僅限指定商品可用'],
  [{ unavailableReason: 4 }, '僅限指定商家可用'],
  [{ unavailableReason: null }, '未知'],
])('explains %j', (coupon, expected) => {
  const { text, missing = '' } = getReason(coupon as OrderCoupon)
  expect(text + missing).toContain(expected)
})

it.each([
  [{ couponType: '2', fullAmount: 100, discountCapFlag: 1, discountCap: 20 }, '滿MOP100可用，最高优惠MOP20'],
  [{ couponType: 1, fullAmount: 100, discountCapFlag: 1, discountCap: 20 }, '滿MOP100可用'],
  [{ couponType: 2, fullAmount: 100, discountCapFlag: 0, discountCap: 20 }, '滿MOP100可用'],
  [{ couponType: 2, fullAmount: null, discountCapFlag: 1, discountCap: null }, '滿MOP0可用'],
])('names the limits of %j', (coupon, expected) => {
  expect(thresholdText(coupon as OrderCoupon)).toBe(expected)
})
