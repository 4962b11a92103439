import { expect, test } from 'vitest'
import { BOOKING_PAGES } from '@/features/travel/bookingPages'
import { noSite } from '@/features/travel/records'
import { type Confirmation, type Outcome, outcomeOf } from './confirming'

const usual: Confirmation = {
  aim: 'end',
  site: noSite(),
  isNamed: true,
  hasPointData: true,
  needsDropOff: true,
  hasPickup: true,
  pRoute: BOOKING_PAGES.home,
}
const outside = { ...noSite(), scope: false }

test.each<[string, Partial<Confirmation>, Outcome]>([
  ['a drop-off for the home tab', {}, { go: 'onward' }],
  ['a drop-off for the taxi map', { pRoute: 'pages/travel/macao' }, { go: 'onward' }],
  ['a drop-off for the route plan', { pRoute: BOOKING_PAGES.plan }, { go: 'answer' }],
  ['a drop-off without a pick-up', { hasPickup: false, hasPointData: false }, { go: 'answer' }],
  ['a pick-up', { aim: 'start' }, { go: 'answer' }],
  ['a pick-up that needs no drop-off', { aim: 'start', needsDropOff: false }, { go: 'call' }],
  ['the plan’s drop-off, without configuration', { needsDropOff: false, pRoute: BOOKING_PAGES.plan }, { go: 'answer' }],
  [
    'the plan’s pick-up, without it',
    { aim: 'start', needsDropOff: false, pRoute: BOOKING_PAGES.plan },
    { go: 'answer' },
  ],
  [
    'a pick-up for the page that has its car',
    { aim: 'start', needsDropOff: false, pRoute: BOOKING_PAGES.confirmCar },
    { go: 'answer' },
  ],
  ['a pick-up of which nothing is known', { aim: 'start', hasPointData: false }, { tell: 'places.noPoints' }],
  ['a pick-up on its way', { aim: 'start', isNamed: false }, { tell: 'travel.travel.tip.fromAddress' }],
  ['a drop-off on its way', { isNamed: false, site: outside }, { tell: 'travel.travel.tip.toAddressEmpty' }],
  ['a pick-up out of service', { aim: 'start', site: outside }, { tell: 'travel.travel.tip.scope' }],
  ['a drop-off out of service', { site: outside }, { tell: 'travel.travel.tip.scopeEnd' }],
])('%s', (_, change, outcome) => expect(outcomeOf({ ...usual, ...change })).toEqual(outcome))
