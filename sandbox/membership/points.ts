/*
 * Works out a passenger's membership account and points. No balance is stored: it is the starting
 * points of the chosen level plus the passenger's changes, which are kept in the sandbox's world.
 * Choosing another level therefore moves the balance but keeps what was won or spent. The driver's
 * balance has its own start but uses the same changes.
 */
import type { IntegralAccount, MembershipBenefit } from '../../src/common/api/customer'
import { defineSwitch } from '../business'
import type { Customer } from '../passengers'
import { picture } from '../picture'
import { slice } from '../world'

/** The benefits, each with the level that unlocks it. */
const BENEFITS: [level: number, hant: string, hans: string, en: string, icon: string][] = [
  [1, '生日禮券', '生日礼券', 'Birthday coupon', 'member/birthday'],
  [2, '每月出行優惠券禮包', '每月出行优惠券礼包', 'A ride coupon for every month', 'service/coupon'],
  [2, '積分加倍', '积分加倍', 'Double points', 'service/wallet'],
  [3, '優先派車', '优先派车', 'Priority dispatch', 'service/taxi'],
  [3, '機場接送折扣', '机场接送折扣', 'Airport discount', 'service/flight'],
  [3, '商城免運費', '商城免运费', 'Free delivery', 'service/shop'],
]

/**
 * Returns every benefit, the locked ones too, marked by `isUnlock` as 1 or 0. Level 2 unlocks the
 * first three. Ids follow the position in the list, so a new order would change them.
 */
const benefitsAt = (level: number): MembershipBenefit[] =>
  BENEFITS.map(([from, benefitsNameZh, benefitsName, benefitsNameEn, icon], index) => ({
    id: index + 1,
    benefitsName,
    benefitsNameZh,
    benefitsNameEn,
    benefitsFileIdUrl: [picture(icon)],
    isUnlock: Number(level >= from),
  }))

/**
 * `points` is only the starting balance; accountOf replaces it with the current one.
 */
const silver: IntegralAccount = {
  membershipLevel: 2,
  membershipName: '银卡会员',
  membershipNameZh: '銀卡會員',
  membershipNameEn: 'Silver',
  profileMembershipLogUrl: [picture('member/silver-ground')],
  profileMembershipIconUrl: [picture('member/silver')],
  upgradeGiftFlag: false,
  points: 1280,
  growthValue: 360,
  nextGrowthValue: 800,
  membershipBenefits: benefitsAt(2),
}

export const gold: IntegralAccount = {
  membershipLevel: 3,
  membershipName: '金卡会员',
  membershipNameZh: '金卡會員',
  membershipNameEn: 'Gold',
  profileMembershipLogUrl: [picture('member/gold-ground')],
  profileMembershipIconUrl: [picture('member/gold')],
  upgradeGiftFlag: true,
  points: 20_460,
  growthValue: 860,
  nextGrowthValue: 2400,
  membershipBenefits: benefitsAt(3),
}

/**
 * Without membership the value is null: pointsOf then starts from 0, and accountOf returns null.
 */
export const level = defineSwitch('membership.level', 'The passenger is', {
  'a silver member': silver,
  'just made gold': gold,
  'no member': null,
})

/** The points that each passenger has won or spent since the beginning. */
const changes = slice<Record<number, number>>('points', () => ({}))

/**
 * A balance never shows below 0, but the change itself is kept in full. After spending 1500, a
 * silver member has 1280 - 1500 and sees 0; switched to gold, the same passenger sees 18,960.
 */
const leftOf = (start: number, id: number) => Math.max(0, start + (changes()[id] ?? 0))

export const pointsOf = ({ id }: Pick<Customer, 'id'>) => leftOf(level.value()?.points ?? 0, id)
/** The passenger's points in the driver's app, which begins with fewer. */
export const driverPointsOf = ({ id }: Customer) => leftOf(560, id)

/** Adds points. A negative number spends them. */
export function addPoints(customerId: number, points: number) {
  // Nothing here checks the balance, so a caller that spends points has to compare them with
  // pointsOf first.
  changes()[customerId] = (changes()[customerId] ?? 0) + points
}

/**
 * The spread makes a copy, so the shared silver and gold objects keep their starting points.
 */
export const accountOf = (passenger: Customer) => level.value() && { ...level.value()!, points: pointsOf(passenger) }
