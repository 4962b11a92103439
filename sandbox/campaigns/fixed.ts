/*
 * Holds ready answers for the calls about invitations, subscriptions and coupon campaigns, keyed
 * by method and path. The constants build on each other: the ride coupon goes into each reward,
 * and the rewards go into the activity that two of the calls return.
 */
import type { MembershipActivity, MembershipReward } from '../../src/common/api/invitation'
import { type Answers, data, done, picture, time } from '../fixed'

const ride = {
  couponId: 1,
  couponName: '雨天出行券',
  couponType: 1,
  discountValue: 10,
  fullAmount: 50,
  applicableScope: 2,
  applicableValue: 'CALL',
}

/**
 * The id serves both the reward and its coupon entry, while `couponId` stays 1 throughout.
 */
const reward = (id: number, shareFinish: 1 | 2): MembershipReward => ({
  id,
  rewardProject: 3,
  shareFinish,
  couponInfoList: [{ id, ...ride, couponNum: 2 }],
})

/**
 * The share text is percent-encoded, so whoever shows it has to decode it.
 */
const activity: MembershipActivity = {
  id: 1,
  shareContent: encodeURIComponent('送你兩張的士優惠券，一起出行吧！'),
  shareLogUrl: [picture('popup/gift')],
  shareDetailList: [reward(1, 1)],
  beInviteDetailList: [reward(2, 1), reward(3, 2)],
  activityEndTime: time(60),
  invitationCondition: 2,
  achieveCondition: 2,
  firstOrderAmount: 30,
}

/**
 * The last answer is given as a function, so its `time()` isn't called while the module loads,
 * unlike the other times here.
 */
export const fixed: Answers = {
  'GET /app/sysMembershipActivity/get-share-activity': data(activity),
  'POST /app/sysCustomerShareLink/share/:id': data(7001),
  'POST /app/sysCustomerShareLink/get-share-link/:id': data({
    activityShare: activity,
    isReceived: 0,
    isFirstOrderReceived: 0,
    expirationTime: time(7),
    shareTime: time(-1),
  }),
  'POST /app/sysCustomerShareDetail/invited/:id': done,
  'GET /app/sysMembershipActivity/get-qrcode-subscribe/:id': data(picture('service/badge')),
  'GET /app/sysMembershipActivity/get-subscribe-activity/:id': data({
    wechatName: 'Quvano 出行',
    subscribeDetailList: [reward(4, 1)],
  }),

  'GET /app/marathonSubscribeActivity/getInfo': data(null),
  'GET /app/marathonSubscribeActivity/get-qrcode-subscribe-marathon/:id': data(picture('service/marathon')),

  'GET /app/sysCouponInfo/getForAppletActivity': data(() => ({ id: 1, receiveStatus: 1, nowDate: time() })),
}
