import { expect, test } from 'vitest'
import { splitAddress } from '@/shell/address'
import {
  BOOKING_PAGES,
  dropOffOf,
  readBooking,
  readPlace,
  searchHandsOn,
  stepsBackTo,
  urlAfterDropOff,
} from './bookingPages'
import { type Booking, type SiteResult, noSite } from './records'

const { home, taxiMap, search, point, bookAhead, plan } = BOOKING_PAGES

const site = (title: string): SiteResult => ({
  title,
  address: title,
  adCode: '820000',
  scope: true,
  location: { lng: '113.54', lat: 22.19 },
})
const booking: Booking = {
  tabIndex: 0,
  addressDetails: { result: site('M&S 100% 大馬路?#%20') },
  pageFrom: 'INDEX',
  kestoNoCarJumpFlag: 1,
}

test.each([
  [0, plan],
  [1, bookAhead],
])(
  'a ride of tab %i arrives whole on the page after its drop-off, whatever the places are called',
  (tabIndex, next) => {
    const { path, query } = splitAddress(urlAfterDropOff({ ...booking, tabIndex }, site('A&B=C')))
    const arrived = readBooking({ query, isFromOutside: false })
    expect(path).toBe(next)
    expect(arrived).toMatchObject({ ...booking, tabIndex })
    expect(dropOffOf(arrived.addressDetails)).toMatchObject({ title: 'A&B=C', location: { lng: '113.54', lat: 22.19 } })
  },
)

test.each([
  undefined,
  'undefined',
  '{"result":',
  'null',
  '[]',
  '{"result":null}',
  '{"result":{"title":"x"}}',
  '{"result":{"title":{},"location":{"lat":22,"lng":113}}}',
  '{"result":{"title":"x","location":{"lat":"","lng":""}}}',
  '{"result":{"title":"x","location":{"lat":113,"lng":22}},"toAddress":"y","toLat":null,"toLon":null}',
])('%s holds no places', (addressDetails) => {
  const read = readBooking({ query: { addressDetails }, isFromOutside: false }).addressDetails
  expect([read.result, dropOffOf(read)]).toEqual([noSite(), noSite()])
})

test.each([
  [{}, 1, 0],
  [{ appointment: '0', kestoNoCarJumpFlag: '1' }, 0, 1],
  [{ appointment: '7', kestoNoCarJumpFlag: 'abc' }, 1, 0],
  [{ appointment: '', kestoNoCarJumpFlag: '0' }, 1, 0],
])('%o on a page of booked rides is tab %i with flag %i', (query, tabIndex, kestoNoCarJumpFlag) => {
  expect(readBooking({ query, isFromOutside: false }, 1)).toMatchObject({ tabIndex, kestoNoCarJumpFlag })
})

test.each([
  ['113.55,22.19', { lng: '113.55', lat: '22.19' }],
  ['', undefined],
  ['113.55,', undefined],
  ['a,b', undefined],
  [[], undefined],
])('the position %j', (text, place) => expect(readPlace(text)).toEqual(place))

test.each([
  [plan, [home, plan, search, point], 2],
  [plan, [home, plan, search, plan, point], 1],
  ['pages/travel/index', [home, taxiMap, search, point], 3],
  [bookAhead, [home, search, point], 1],
  [point, [home, search, point], 1],
])('back to %s through %j closes %i pages', (route, stack, steps) => expect(stepsBackTo(route, stack)).toBe(steps))

test('only the pages on which a ride begins leave it to the search to go on', () => {
  expect(Object.values(BOOKING_PAGES).filter(searchHandsOn)).toEqual([home, taxiMap, search])
})
