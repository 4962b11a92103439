/*
 * Answers the calls about membership level and points, for the passenger's app and the driver's.
 * The `cards` switch decides what the personal tab is told to show, while the account and the
 * balances are worked out in the points module.
 */
import { type Business, type Button, type Calls, defineSwitch } from '../business'
import { forPassenger } from '../passengers'
import { ok } from '../reply'
import { accountOf, driverPointsOf, level } from './points'

/**
 * Changes only the two configuration replies. The account call goes on giving level and points
 * even if both are hidden.
 */
const cards = defineSwitch('membership.cards', 'The personal tab shows', {
  'level and points': { level: 1, points: 1 },
  'the level': { level: 1, points: 0 },
  neither: { level: 0, points: 0 },
})

const calls: Calls = (api) => {
  api.get('/prod-api/app/membershipBasicConfig/info', (context) =>
    ok(context, { id: 1, membershipShowConfig: cards.value().level }),
  )
  api.get('/prod-api/app/pointsBasicConfig/info', (context) =>
    ok(context, { id: 1, appShowConfig: cards.value().points }),
  )
  api.get(
    '/prod-api/app/customerAccount/info',
    forPassenger((context, passenger) => ok(context, accountOf(passenger))),
  )
  api.get(
    '/prod-api/app/sysDriverPointsDetail/pointsInfo',
    forPassenger((context, driver) => ok(context, { points: driverPointsOf(driver) })),
  )
}

const merchant: Button = {
  name: 'membership.merchant',
  title: 'Give the passenger a shop, or take it away',
  // Any role other than 0 goes back to 0. `void` drops the assigned number, so the button returns
  // nothing.
  press: (passenger) => void (passenger.roleType = passenger.roleType ? 0 : 1),
}

export default { title: 'Membership', calls, switches: [level, cards], buttons: [merchant] } satisfies Business
