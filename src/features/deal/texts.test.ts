import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { Coupon } from '@/common/api/coupon'
import { loadTexts, setLocale } from '@/locale'
import { couponText } from './couponText'
import { dealCard } from './share'
import { distanceText } from './stores'
import { bookingText, refundText, validityText } from './terms'

beforeEach(async () => {
  await setLocale('zh-Hant')
  await loadTexts('start')
  vi.useFakeTimers({ now: new Date('2026-03-10T12:00') })
})
afterEach(() => void vi.useRealTimers())

it.each([
  [1, 1, 1, 1, '過期前3天未使用可退 · 過期可退'],
  [1, 1, 1, 0, '過期前3天未使用可退 · 過期自動退'],
  [1, 1, 0, 1, '過期前3天未使用可退 · 過期不可退'],
  ['1', 0, '1', '1', '隨時退 · 過期可退'],
  [1, undefined, 1, 2, '隨時退 · 過期自動退'],
  [1, 0, undefined, undefined, '隨時退 · 過期不可退'],
  [0, 1, 1, 1, '過期可退'],
  [0, 0, 1, 0, '過期自動退'],
  [undefined, 1, 0, 1, '不可退'],
])('refund %s %s %s %s: %s', (noUseRefund, refundTimeLimitFlag, isApplyRefund, isAutoRefund, text) => {
  expect(refundText({ noUseRefund, refundTimeLimitFlag, refundTimeLimit: 3, isApplyRefund, isAutoRefund })).toBe(text)
})

it.each([
  [{ isNeedBook: 1, earliestDay: 0 }, '可定03-10'],
  [{ isNeedBook: '2', earliestDay: '22', advanceDay: 2 }, '提前2天預訂， 可定04-01'],
  [{ isNeedBook: 3, earliestDay: 1 }, ''],
  [{ isNeedBook: 1, earliestDay: 1, deferDay: 2, deferTime: '12:00' }, '可定03-12'],
  [{ isNeedBook: 1, earliestDay: 1 }, '可定03-14', '2026-03-13 09:00:00'],
  [{ isNeedBook: 1, earliestDay: 0, lastDay: 30, lastSelectDate: '2026-03-10' }, '可定03-10'],
  [{ isNeedBook: 1, earliestDay: 0, lastDay: 30, lastSelectDate: '2026-03-09' }, ''],
])('booking %j', (extent, text, saleBeginTime?: string) => expect(bookingText(extent, saleBeginTime)).toBe(text))

it('names a shared flash sale last', () => {
  const { href } = dealCard({ page: 'detail', query: { id: 1 }, flashId: '72', title: '', imageUrl: '' })
  expect(href).toMatch(/\?id=1&shareType=goodDetails&flashId=72$/)
})

it.each([
  [{ validPeriod: '0' }, '長期有效'],
  [{ validPeriod: 2, validPeriodValues: 30 }, '購買後30天內有效'],
  [{ validPeriod: 3, validPeriodBeginTime: '03-01', validPeriodEndTime: '04-01' }, '03-01至04-01內有效'],
  [{ validPeriod: 5 }, ''],
  [{}, ''],
])('validity %j', (extent, text) => expect(validityText(extent)).toBe(text))

it.each([
  [1, 10, 'enjoy', '滿200減10'],
  [2, 0.85, 'enjoy', '滿200享8.5折'],
  [2, 0.57, 'hit', '滿200打5.7折'],
  [1, null, 'enjoy', '滿200減'],
  [2, null, 'hit', '滿200打折'],
  [3, 0.85, 'enjoy', '送小食'],
] as const)('coupon of type %s and value %s', (couponType, discountValue, verb, text) => {
  expect(couponText({ couponName: '送小食', couponType, discountValue, fullAmount: 200 } as Coupon, verb)).toBe(text)
})

it.each([
  [999, '距您999米'],
  [1000, '距您1.0公里'],
  [undefined, ''],
])('distance %s', (distance, text) => expect(distanceText({ distance })).toBe(text))
