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

/** The coupon's amount. If the record doesn't name the coupon's type, a cap shows that it is a discount. */
export function amountOf(coupon: RewardCoupon) {
  if (!Number(coupon.discountValue)) return {}
  const isDiscount = coupon.couponType ? isCode(coupon.couponType, 2) : isCode(coupon.discountCapFlag, 1)
  return isDiscount ? { figure: discountOf(coupon), after: '折' } : { before: 'MOP', figure: coupon.discountValue }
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

// The back end writes these two names in simplified characters.
const AIRPORT = '接送机'
const CHARTER = '旅游包车'

function formatSubApplicable(value: string): string {
  const items = value.split(',')
  const airport = items.length > 1 ? `${AIRPORT},` : AIRPORT
  return items.map((item) => (item === AIRPORT ? airport : `旅遊包車-${item}`)).join(' ')
}

function formatApplicableScope(value: string): string {
  const items = value.split(',')
  return items.map((item) => (item === CHARTER ? '' : items.length > 1 ? `,${item}` : item)).join(' ')
}

/** The place where a follower's coupon can be used. The first rule that fits decides. */
export function scopeLabelOf(coupon: RewardCoupon): string {
  const { applicableScope, applicableValue, subApplicableValue: sub, limitFlag, limitBusiness } = coupon
  const isScope = (code: number) => isCode(applicableScope, code)
  const isLimit = (code: number) => isCode(limitFlag, code)
  const only = (businesses?: string) => (businesses ? `限${businesses}業務使用` : '')

  if (isScope(1) && isLimit(0)) return '平臺通用'
  if (isScope(5) || (isScope(4) && isLimit(3))) return '限指定商家可用'
  if (isScope(3) || (isScope(4) && isLimit(2))) return '限指定商品可用'
  if (!applicableScope) return ''
  if (isLimit(1)) return only(limitBusiness)
  if (isLimit(0) && (applicableValue === '' || isScope(4))) return ''
  if (!isLimit(0) || !sub) return only(sub || applicableValue)
  return `限${formatSubApplicable(sub)} ${isScope(2) ? formatApplicableScope(applicableValue ?? '') : ''}`.trim()
}
