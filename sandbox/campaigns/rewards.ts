/*
 * Builds the reward lists of the campaigns once, at loading. Names and discounts come from the
 * coupon offers, so a list can't disagree with the coupon that is granted; quantities and scopes
 * are set here. The pages show these lines, and `FOR_INVITED` also decides what the invitations
 * grant. The ids run on from one list to the next without repeating.
 */
import type { MembershipReward, RewardCoupon } from '../../src/common/api/invitation'
import { offerOf } from '../coupons/coupons'

/** Reward lists name a coupon's scopes in words. */
function coupon(couponId: number, couponNum: number, scopes: Partial<RewardCoupon> = {}): RewardCoupon {
  // The offer must exist: without one, this line would throw while the module loads, before any
  // request.
  const { couponName, couponType, discountValue, discountCapFlag = 0, applicableScope } = offerOf(couponId)!
  return {
    couponId,
    couponNum,
    couponName,
    couponType,
    discountValue,
    discountCapFlag,
    applicableScope,
    limitFlag: 0,
    ...scopes,
  }
}

const taxi = { applicableValue: '電召的士' }
const airport = { applicableValue: '旅游包车', subApplicableValue: '接送机' }

/**
 * `shareFinish` sets the moment of the grant: 1 on accepting, 2 after the first order. Changing a
 * line changes both what is shown and what is given.
 */
export const FOR_INVITED: MembershipReward[] = [
  { id: 1, rewardProject: 3, shareFinish: 1, couponInfoList: [coupon(131, 2, taxi), coupon(132, 1)] },
  { id: 2, rewardProject: 1, shareFinish: 1, rewardValue: 200 },
  { id: 3, rewardProject: 3, shareFinish: 2, couponInfoList: [coupon(133, 1, airport)] },
  { id: 4, rewardProject: 2, shareFinish: 2, rewardValue: 50 },
]

export const FOR_INVITER: MembershipReward[] = [
  { id: 5, rewardProject: 3, shareFinish: 1, couponInfoList: [coupon(1, 2, taxi)] },
  { id: 6, rewardProject: 1, shareFinish: 1, rewardValue: 300 },
  { id: 7, rewardProject: 2, shareFinish: 2, rewardValue: 100 },
]

/**
 * These lines have no `shareFinish`, since following has no stages. Coupon 5 replaces the default
 * `limitFlag` of 0, which works because the scopes are spread last.
 */
export const FOR_FOLLOWER: MembershipReward[] = [
  { id: 8, rewardProject: 1, rewardValue: 100 },
  { id: 9, rewardProject: 2, rewardValue: 20 },
  {
    id: 10,
    rewardProject: 3,
    couponInfoList: [
      coupon(3, 2),
      coupon(2, 1, { applicableValue: '港澳快線' }),
      coupon(10, 1, airport),
      coupon(6, 1),
      coupon(5, 3, { limitFlag: 1, limitBusiness: '電召的士' }),
    ],
  },
]
