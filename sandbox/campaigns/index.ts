/*
 * Joins the campaign modules into one entry of calls, switches, buttons and lists. The addresses
 * of the opening buttons take their ids from the constants that the calls use, so a page asks for
 * what the calls know.
 */
import type { Business, Button } from '../business'
import { passengers } from '../passengers'
import { FOLLOW_ACTIVITY, MARATHON_INVITER, followCalls, marathon } from './following'
import { invitationButtons, invitationCalls, linkList, rewardFirstOrders, running } from './invitations'
import { seasonCalls, serverDate, stock } from './season'

const opening = (name: string, title: string, address: string): Button => ({
  name: `campaigns.${name}`,
  title,
  press: () => address,
})

export default {
  title: 'Campaigns',
  calls: [invitationCalls, followCalls, seasonCalls],
  // Payment doesn't announce itself to the campaigns. The orders are searched at a tick, so the
  // reward follows the payment by up to one tick.
  tick: () => rewardFirstOrders(passengers().customers),
  switches: [running, serverDate, stock, marathon],
  buttons: [
    ...invitationButtons,
    opening('follow', 'Rewards for following', `/pagesPublic/pages/invitation/attention/index?id=${FOLLOW_ACTIVITY}`),
    opening('season', 'The seasonal coupon', '/pagesStatic/pages/activity/index'),
    opening('marathon', 'The marathon', `/pagesPublic/pages/marathon/index?userId=${MARATHON_INVITER}`),
  ],
  lists: [linkList],
} satisfies Business
