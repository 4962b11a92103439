import type { MembershipReward, RewardCoupon } from '@/common/api/invitation'
import { isCode } from '@/common/text/codes'
import { discountOf } from '@/components/coupon-item/coupon'

export type Reward = { kind: 'coupon'; coupon: RewardCoupon } | { kind: 'points' | 'growth'; value?: number }

export const REWARD_NAMES = { points: '積分', growth: '成長值' }

export const REWARD_PICTURES: Record<Reward['kind'], string> = {
  coupon: '/static/images/campaigns/coupon.png',
  points: '/static/images/campaigns/points.png',
  growth: '/static/images/campaigns/growth.png',
}

/**
 * The rewards, one for each kind of coupon and each line of points or growth. With `shareFinish` only those of that
 * step.
 */
export function rewardsOf(lines: MembershipReward[] | null | undefined, shareFinish?: 1 | 2): Reward[] {
  return (lines ?? [])
    .filter((line) => !shareFinish || isCode(line.shareFinish, shareFinish))
    .flatMap(({ rewardProject, rewardValue: value, couponInfoList }): Reward[] => {
      if (isCode(rewardProject, 1)) return [{ kind: 'points', value }]
      if (isCode(rewardProject, 2)) return [{ kind: 'growth', value }]
      return isCode(rewardProject, 3) ? (couponInfoList ?? []).map((coupon) => ({ kind: 'coupon', coupon })) : []
    })
}

/**
 * The coupon's amount. If the record doesn't name the coupon's type, a cap shows that it is a discount. The value of a
 * newer type may mean anything.
 */
export function amountOf(coupon: RewardCoupon) {
  const type = Number(coupon.couponType || (isCode(coupon.discountCapFlag, 1) ? 2 : 1))
  if (!Number(coupon.discountValue) || ![1, 2].includes(type)) return {}
  return type === 2 ? { figure: discountOf(coupon), after: '折' } : { before: 'MOP', figure: coupon.discountValue }
}

export type LabelWords = { everywhere: string; hasSubScope?: boolean }

export function labelsOf(coupon: RewardCoupon, { everywhere, hasSubScope }: LabelWords): string[] {
  const { applicableScope, applicableValue, subApplicableValue } = coupon
  return [
    isCode(applicableScope, 1) && everywhere,
    Boolean(applicableScope) && applicableValue,
    hasSubScope && subApplicableValue && `-${subApplicableValue}`,
  ].filter((label): label is string => Boolean(label))
}

/** The labels that name no business, by `applicableScope` and, where it matters, `limitFlag`. */
const FIXED_LABELS: Record<string, string> = {
  '1, 0': '平臺通用',
  '3': '限指定商品可用',
  '4, 2': '限指定商品可用',
  '4, 3': '限指定商家可用',
  '5': '限指定商家可用',
}

// The back end writes these two names in simplified characters.
const AIRPORT = '接送机'
const CHARTER = '旅游包车'

/** Rewrites each name of a list like "市區,接送机". */
function rewrite(names: string, textOf: (name: string, isAlone: boolean) => string): string {
  const list = names.split(',')
  return list.map((name) => textOf(name, list.length === 1)).join(' ')
}

const ridesOf = (names: string) =>
  rewrite(names, (name, isAlone) => (name !== AIRPORT ? `旅遊包車-${name}` : isAlone ? name : `${name},`))

const businessesOf = (names: string) =>
  rewrite(names, (name, isAlone) => (name === CHARTER ? '' : isAlone ? name : `,${name}`))

/** The place where a follower's coupon can be used. */
export function scopeLabelOf(coupon: RewardCoupon): string {
  const { applicableScope: scope, applicableValue: value, subApplicableValue: rides, limitFlag, limitBusiness } = coupon
  const fixed = FIXED_LABELS[`${scope}`] ?? FIXED_LABELS[`${scope}, ${limitFlag}`]
  if (fixed || !scope) return fixed ?? ''

  const only = (business?: string) => (business ? `限${business}業務使用` : '')
  if (isCode(limitFlag, 1)) return only(limitBusiness)
  if (!isCode(limitFlag, 0)) return only(rides || value)
  if (value === '' || isCode(scope, 4)) return ''
  if (!rides) return only(value)
  return `限${ridesOf(rides)} ${isCode(scope, 2) ? businessesOf(value ?? '') : ''}`.trim()
}
