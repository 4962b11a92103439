import { get, type Id, post, type Value } from './call'
import type { Coupon } from './coupon'

/**
 * A coupon whose scopes come in words, not in codes. `customerCouponIds` names the granted coupons, joined by commas.
 */
export type RewardCoupon = Partial<Coupon> &
  Pick<Coupon, 'couponName' | 'discountValue'> & { customerCouponIds?: string }

export type MembershipReward = {
  id: Id
  /** 1 points, 2 growth, 3 coupons */
  rewardProject: Value
  rewardValue?: number
  /** 1 at once, 2 after the first order */
  shareFinish?: Value
  couponInfoList?: RewardCoupon[] | null
}

/** The running invite-a-friend activity. */
export type MembershipActivity = {
  id: Id
  /** URI-encoded */
  shareContent: string
  shareLogUrl?: string[] | null
  /** The rewards of the person who invites, and of the invited one. */
  shareDetailList?: MembershipReward[] | null
  beInviteDetailList?: MembershipReward[] | null
  activityEndTime: string
  /** 2: the first order has a deadline */
  invitationCondition?: Value
  achieveCondition?: Value
  firstOrderAmount?: Value
}

/** An invitation as the friend sees it; without `activityShare` there is nothing to win. */
export type MembershipShareLink = {
  activityShare?: MembershipActivity
  isReceived: Value
  isFirstOrderReceived: Value
  expirationTime?: string
  shareTime: string
}

export type FollowActivity = { wechatName: string; subscribeDetailList: MembershipReward[] }

export const membershipActivity = get<() => MembershipActivity | null>('/app/sysMembershipActivity/get-share-activity')
/** Records a share; the answer is the id that the link carries. */
export const membershipShare = post<(activityId: Id) => Id>('/app/sysCustomerShareLink/share/:activityId', {
  changes: false,
})
export const membershipDesc = post<(shareId: Id) => MembershipShareLink>(
  '/app/sysCustomerShareLink/get-share-link/:shareId',
  { changes: false },
)
export const membershipInvited = post<(shareId: Id) => void>('/app/sysCustomerShareDetail/invited/:shareId')

/** The address of the picture to scan. */
export const getAttentionQrcode = get<(activityId: Id) => string>(
  '/app/sysMembershipActivity/get-qrcode-subscribe/:activityId',
)
export const getActivityInfo = get<(activityId: Id) => FollowActivity>(
  '/app/sysMembershipActivity/get-subscribe-activity/:activityId',
)
