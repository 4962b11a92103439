import { expect, it } from 'vitest'
import type { RewardCoupon } from '@/common/api/invitation'
import { amountOf, rewardsOf, scopeLabelOf } from './rewards'

const coupon = (more: Partial<RewardCoupon>): RewardCoupon => ({ couponName: '券', discountValue: 5, ...more })

it.each<[Partial<RewardCoupon>, string]>([
  [{ discountCapFlag: 1, discountValue: 0.85 }, '8.5折'],
  [{ discountCapFlag: 0, discountValue: 5 }, 'MOP5'],
  [{ couponType: '2', discountCapFlag: 0, discountValue: '0.8' }, '8折'],
  [{ couponType: 1, discountCapFlag: 1, discountValue: 20 }, 'MOP20'],
  [{ couponType: 2, discountValue: undefined }, ''],
  [{ couponType: 3, discountValue: 0.85 }, ''],
])('%j is worth %s', (fields, text) => {
  const { before = '', figure = '', after = '' } = amountOf(coupon(fields))
  expect(before + figure + after).toBe(text)
})

it('shows the known rewards of one step, a card for each coupon', () => {
  const lines = [
    { id: 1, rewardProject: '3', shareFinish: '1', couponInfoList: [coupon({}), coupon({})] },
    { id: 2, rewardProject: 3, shareFinish: 1, couponInfoList: null },
    { id: 3, rewardProject: 2, shareFinish: 1 },
    { id: 4, rewardProject: 4, shareFinish: 1 },
    { id: 5, rewardProject: 1, shareFinish: 2 },
  ]
  expect(rewardsOf(lines, 1).map(({ kind }) => kind)).toEqual(['coupon', 'coupon', 'growth'])
  expect(rewardsOf(lines, 2).map(({ kind }) => kind)).toEqual(['points'])
})

it.each<[scope: number | undefined, limit: number | undefined, Partial<RewardCoupon>, string]>([
  [1, 0, {}, '平臺通用'],
  [5, 1, {}, '限指定商家可用'],
  [3, 0, {}, '限指定商品可用'],
  [4, 3, {}, '限指定商家可用'],
  [4, 2, {}, '限指定商品可用'],
  [undefined, 1, { limitBusiness: '的士' }, ''],
  [1, 1, { limitBusiness: '的士' }, '限的士業務使用'],
  [4, 0, { applicableValue: '中銀' }, ''],
  [2, 0, { applicableValue: '', subApplicableValue: '市區' }, ''],
  [2, 0, { applicableValue: '旅游包车', subApplicableValue: '接送机' }, '限接送机'],
  [2, 0, { applicableValue: '旅游包车', subApplicableValue: '市區,接送机' }, '限旅遊包車-市區 接送机,'],
  [2, 0, { applicableValue: '的士,旅游包车', subApplicableValue: '市區' }, '限旅遊包車-市區 ,的士'],
  [2, undefined, { applicableValue: '旅游包车', subApplicableValue: '市區' }, '限市區業務使用'],
  [2, 2, { applicableValue: '的士' }, '限的士業務使用'],
  [2, 0, { applicableValue: '的士' }, '限的士業務使用'],
  [6, 0, { applicableValue: '的士', subApplicableValue: '市區' }, '限旅遊包車-市區'],
  [2, 0, {}, ''],
])('scope %s, limit %s and %j read «%s»', (applicableScope, limitFlag, more, label) => {
  expect(scopeLabelOf(coupon({ applicableScope, limitFlag, ...more }))).toBe(label)
})
