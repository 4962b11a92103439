import { expect, test } from 'vitest'
import { noSite } from '../records'
import { type Ride, type Step, nextStep } from './call'

const ready: Ride = {
  tabIndex: 0,
  pickup: noSite(),
  isNamed: true,
  isStopCall: false,
  hasOrder: false,
  hasFlight: false,
  forbidden: '',
  aimType: 'start',
}
const away = { ...noSite(), scope: false }
const confirm = { open: '/pages/travel/confirmCar/momentCar' }
const tip = (name: string) => ({ tell: `travel.travel.tip.${name}` })

test.each<[string, Partial<Ride>, Step]>([
  ['now', {}, confirm],
  ['booked', { tabIndex: 1 }, confirm],
  ['stopped calls', { isStopCall: true, isNamed: false }, {}],
  ['booked while immediate calls are stopped', { tabIndex: 1, isStopCall: true }, confirm],
  ['a pin without a name', { isNamed: false, hasOrder: true }, tip('fromAddress')],
  ['an order under way', { hasOrder: true, pickup: away }, { remind: true }],
  ['booked with an order under way', { tabIndex: 1, hasOrder: true }, confirm],
  ['the airport without a flight', { tabIndex: 2 }, { tell: 'travel.pickUp_pickUp.enterFlightNumber' }],
  [
    'the airport, whatever the pick-up',
    { tabIndex: 2, hasFlight: true, pickup: away, forbidden: 'x', dropOff: '' },
    confirm,
  ],
  ['out of service', { pickup: away, forbidden: 'x' }, tip('scope')],
  ['a drop-off out of service', { pickup: away, aimType: 'end' }, tip('scopeEnd')],
  ['a forbidden area', { forbidden: 'No stopping', dropOff: '' }, { tell: 'No stopping' }],
  ['no drop-off', { dropOff: '' }, tip('toAddressEmpty')],
  ['now with a drop-off', { dropOff: 'A' }, { open: '/pagesTravel/pages/travel/linePlan' }],
  ['booked with a drop-off', { tabIndex: 1, dropOff: 'A' }, { open: '/pagesTravel/pages/travel/bookService' }],
])('calling a taxi: %s', (_case, ride, step) => {
  expect(nextStep({ ...ready, ...ride })).toEqual(step)
})
