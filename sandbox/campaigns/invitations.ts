/*
 * Takes an invitation from link to reward. Sharing stores a link; accepting it stores a claim and
 * grants the immediate rewards, and `rewardFirstOrders` grants the later ones once it finds a
 * payment that qualifies. Links and claims share one slice, and what a page shows is worked out
 * from them at the request. Claims are keyed by the invited passenger, so a passenger has one at
 * most, while a link can serve many passengers.
 */
import type { MembershipActivity, MembershipReward, MembershipShareLink } from '../../src/common/api/invitation'
import { pageUrl } from '../../src/shell/address'
import { type Button, type Calls, type List, defineSwitch } from '../business'
import { DAY, HOUR, now, timeText } from '../clock'
import { grantCoupon } from '../coupons/coupons'
import { addPoints } from '../membership/points'
import { allOrders } from '../order/book'
import { type Customer, forPassenger, newId } from '../passengers'
import { picture } from '../picture'
import { ok, refuse } from '../reply'
import { slice } from '../world'
import { FOR_INVITED, FOR_INVITER } from './rewards'

const ACTIVITY = 1
const FIRST_ORDER_AMOUNT = 30
const TIME_FOR_FIRST_ORDER = 3 * DAY
const [AT_ONCE, AFTER_FIRST_ORDER] = [1, 2]
const POINTS = 1
/** The friend who sends the steering page's invitations. */
const A_FRIEND = 88

/**
 * An ended link stays in the list; its end matters only when somebody accepts it, by comparison
 * with the clock.
 */
type Link = { id: number; inviter: number; sharedAt: number; endsAt: number }
/** `granted` holds the ids of the passenger's coupons, by the offer. */
type Claim = { link: number; at: number; granted: Record<string, number[]>; hasFirstOrder?: boolean }

const invitations = slice('invitations', () => ({ links: [] as Link[], claims: {} as Record<number, Claim> }))

/**
 * Switched off, it answers null for the activity and refuses new shares. Links that exist already
 * can still be read and accepted.
 */
export const running = defineSwitch('campaigns.invitation', 'An invitation activity', {
  runs: true,
  "doesn't run": false,
})

/**
 * New links go to the front, which gives `linkList` its order. The default end is worked out at
 * each call, 60 days ahead; a caller can pass a time in the past for a link that has ended.
 */
function makeLink(inviter: number, endsAt = now() + 60 * DAY): Link {
  const link = { id: newId(), inviter, sharedAt: now(), endsAt }
  invitations().links.unshift(link)
  return link
}

/**
 * Ids are compared as text: "12" finds link 12, but "012" or a missing id finds nothing.
 */
const linkOf = (id?: string) => invitations().links.find((link) => String(link.id) === id)

/** Whether a passenger can accept an invitation: only one in a lifetime, and never their own. */
const isFor = (link: Link, { id }: Customer) =>
  link.inviter !== id && (invitations().claims[id]?.link ?? link.id) === link.id

/**
 * Grants the lines whose `shareFinish` equals `when`: at once two coupons of offer 131, one of 132
 * and 200 points, after the first order one coupon of 133. Nothing here stops a second grant for
 * the same moment, which would add coupons and overwrite their noted ids, so callers must ensure
 * that each moment comes once per claim.
 */
function grantRewards(passenger: Customer, claim: Claim, when: number) {
  const lines = FOR_INVITED.filter(({ shareFinish }) => shareFinish === when)
  // A line of points has no coupon list and passes through as an empty one. Each coupon is granted
  // separately, so `couponNum` 2 notes two ids under the offer.
  for (const { couponId, couponNum = 1 } of lines.flatMap(({ couponInfoList }) => couponInfoList ?? []))
    claim.granted[couponId!] = Array.from({ length: couponNum }, () => grantCoupon(passenger, Number(couponId)).id)
  for (const { rewardProject, rewardValue = 0 } of lines)
    if (rewardProject === POINTS) addPoints(passenger.id, rewardValue)
}

/**
 * Overwrites an earlier claim without asking, so callers check for one or delete it first. `at`
 * also starts the time for the first order; a button sets it in the past.
 */
function claimLink(passenger: Customer, link: Link, at = now()) {
  const claim = (invitations().claims[passenger.id] = { link: link.id, at, granted: {} })
  grantRewards(passenger, claim, AT_ONCE)
}

/**
 * Can run as often as it likes: `hasFirstOrder` becomes true before the rewards are granted, and
 * the next run skips that claim. While it is false, the orders are searched again.
 */
export function rewardFirstOrders(passengers: Customer[]) {
  for (const passenger of passengers) {
    const claim = invitations().claims[passenger.id]
    if (!claim || claim.hasFirstOrder) continue
    // The start counts and the end doesn't: after a claim on Monday at 10:00, a payment on
    // Thursday at 09:59 is in time, one at 10:00 is late.
    const isInTime = (at: number) => at >= claim.at && at < claim.at + TIME_FOR_FIRST_ORDER
    // Amount and time are those of the payment, so an order placed in time but paid too late
    // doesn't count. Exactly 30 is enough.
    claim.hasFirstOrder = allOrders().some(
      ({ customerId, payment }) =>
        customerId === passenger.id && payment && payment.amount >= FIRST_ORDER_AMOUNT && isInTime(payment.at),
    )
    if (claim.hasFirstOrder) grantRewards(passenger, claim, AFTER_FIRST_ORDER)
  }
}

/**
 * Ids 12 and 13 become "12,13"; without a claim, or before the grant, the field is undefined. The
 * line and its coupons are copied because `FOR_INVITED` is shared by all passengers and must not
 * pick up one passenger's ids.
 */
const withGranted = (line: MembershipReward, claim?: Claim): MembershipReward => ({
  ...line,
  couponInfoList: line.couponInfoList?.map((one) => ({
    ...one,
    customerCouponIds: claim?.granted[one.couponId!]?.join(),
  })),
})

/**
 * Without arguments this describes the activity for somebody about to share: the end is 60 days
 * from the request and no coupon has ids yet.
 */
const activityOf = (endsAt = now() + 60 * DAY, claim?: Claim): MembershipActivity => ({
  id: ACTIVITY,
  shareContent: encodeURIComponent('送你兩張的士優惠券，一起出行吧！'),
  shareLogUrl: [picture('popup/gift')],
  shareDetailList: FOR_INVITER,
  beInviteDetailList: FOR_INVITED.map((line) => withGranted(line, claim)),
  activityEndTime: timeText(endsAt),
  invitationCondition: 2,
  achieveCondition: 2,
  firstOrderAmount: FIRST_ORDER_AMOUNT,
})

/**
 * The claim is the passenger's only one, whichever link it came from. After a claim through
 * another link, `activityShare` is undefined, yet `isReceived` is 1 and the expiry is that of the
 * other claim.
 */
function shownLink(link: Link, passenger: Customer): MembershipShareLink {
  const claim = invitations().claims[passenger.id]
  return {
    activityShare: isFor(link, passenger) ? activityOf(link.endsAt, claim) : undefined,
    isReceived: claim ? 1 : 0,
    isFirstOrderReceived: claim?.hasFirstOrder ? 1 : 0,
    expirationTime: claim && timeText(claim.at + TIME_FOR_FIRST_ORDER),
    shareTime: timeText(link.sharedAt),
  }
}

export const invitationCalls: Calls = (api) => {
  api.get(
    '/prod-api/app/sysMembershipActivity/get-share-activity',
    forPassenger((context) => ok(context, running.value() ? activityOf() : null)),
  )
  api.post(
    '/prod-api/app/sysCustomerShareLink/share/:id',
    forPassenger((context, { id }) =>
      running.value() && Number(context.req.param('id')) === ACTIVITY
        ? ok(context, makeLink(id).id)
        : refuse(context, '活動不存在'),
    ),
  )
  api.post(
    '/prod-api/app/sysCustomerShareLink/get-share-link/:id',
    forPassenger((context, passenger) => {
      const link = linkOf(context.req.param('id'))
      return link ? ok(context, shownLink(link, passenger)) : refuse(context, '邀請連結不存在')
    }),
  )
  api.post(
    '/prod-api/app/sysCustomerShareDetail/invited/:id',
    forPassenger((context, passenger) => {
      const link = linkOf(context.req.param('id'))
      // An unknown link and an ended one get the same refusal.
      if (!link || link.endsAt < now()) return refuse(context, '活動已結束')
      if (!isFor(link, passenger)) return refuse(context, '活動僅限新用戶參與')
      // `isFor` still accepts the link that the passenger has claimed, because `shownLink` must go
      // on showing it. A second claim through the same link therefore has to be stopped here; one
      // through another link was refused a line earlier.
      if (invitations().claims[passenger.id]) return refuse(context, '您已領取過新人福利')
      claimLink(passenger, link)
      return ok(context)
    }),
  )
}

/**
 * `activityId` carries the id of the link and `taskId` that of the activity. Exchanged, they would
 * make the page look for link 1.
 */
const pageOf = ({ id, inviter }: Link) =>
  pageUrl('/pagesPublic/pages/invitation/newBenefits/index', { userid: inviter, activityId: id, taskId: ACTIVITY })

/**
 * The old claim must go before `make` runs, since `make` may store a new one that has to survive.
 * Only the claim is removed; coupons and points granted for it stay with the passenger.
 */
const inviting = (name: string, title: string, make: (passenger: Customer) => Link): Button => ({
  name: `campaigns.${name}`,
  title,
  press(passenger) {
    delete invitations().claims[passenger.id]
    return pageOf(make(passenger))
  },
})

/**
 * The ended link can still be shown, as only accepting looks at the end. The last button makes the
 * passenger their own inviter, which `isFor` rejects.
 */
export const invitationButtons = [
  inviting('open', "A friend's invitation", () => makeLink(A_FRIEND)),
  inviting('claimed', 'An invitation, claimed some hours ago', (passenger) => {
    const link = makeLink(A_FRIEND)
    // 20 of the 72 hours for a first order are gone, so 52 remain in which a payment brings the
    // second reward.
    claimLink(passenger, link, now() - 20 * HOUR)
    return link
  }),
  inviting('ended', 'An invitation that has ended', () => makeLink(A_FRIEND, now() - DAY)),
  inviting('notForYou', 'An invitation that is not for this passenger', ({ id }) => makeLink(id)),
]

export const linkList: List = {
  name: 'campaigns.links',
  title: 'Invitations, the newest first; one that a passenger has shared is for any other passenger',
  lines: () => invitations().links.map((link) => ({ text: `${link.id} from ${link.inviter}`, open: pageOf(link) })),
}
