import { afterEach, expect, test, vi } from 'vitest'
import { noSite } from '../records'
import { afterWaiting, isFresh, staysOnMap, verdictOn } from './pickupRules'

const MINUTE = 60_000
const NOW = 1_000 * MINUTE
vi.useFakeTimers({ now: NOW })

const served = vi.hoisted(() => vi.fn<(time: number) => boolean>(() => false))
const mayBeServed = vi.hoisted(() => vi.fn((time: number) => served(time)))
vi.mock('@/features/ride/served', () => ({ isServed: served, mayBeServed }))
afterEach(() => void [served, mayBeServed].forEach((mock) => mock.mockReset()))

const HERE = { lat: 22.19, lng: 113.54 }
/** The phone was found so many metres to the north. */
const north = (metres: number, { accuracy = 20, minutesAgo = 0 } = {}) => ({
  lat: HERE.lat + metres / 111_195,
  lng: HERE.lng,
  at: NOW - minutesAgo * MINUTE,
  accuracy,
})
const vague = { accuracy: 200 }
const seen = (minutesAgo: number) => ({ ...HERE, at: NOW - minutesAgo * MINUTE })
const chosen = noSite()
const chosenBefore = { ...noSite(), location: HERE, chosenAt: NOW - 7 * MINUTE }
/** A taxi that was called five minutes ago has taken the passenger away. */
const hasRidden = () => served.mockImplementation((time) => time < NOW - 5 * MINUTE)
const setByPhone = (minutesAgo: number) => ({ ...noSite(), phone: seen(minutesAgo) })

test.each([
  ['chosen just now', { at: NOW }, true],
  ['chosen nine minutes ago', { at: NOW - 9 * MINUTE }, true],
  ['chosen ten minutes ago', { at: NOW - 10 * MINUTE }, false],
  ['chosen just before the phone’s clock went back by a second', { at: NOW + 1000 }, true],
  ['chosen before the phone’s clock went back by hours', { at: NOW + 180 * MINUTE }, false],
  ['set by the phone just now', { at: NOW, phone: seen(0) }, false],
])('back on the map, a pin that was %s stays: %o', (_case, setter, stays) => {
  expect(staysOnMap(setter)).toBe(stays)
})

test.each([
  ['that the passenger has chosen', chosen, undefined, true, 'stands'],
  ['that the passenger has chosen far away', chosen, north(5000), true, 'stands'],
  ['of half a minute ago', setByPhone(0.5), undefined, true, 'stands'],
  ['of two minutes ago, with the phone still there', setByPhone(2), north(140), false, 'stands'],
  ['of two minutes ago, with the phone elsewhere', setByPhone(2), north(160), false, 'moved'],
  ['of hours ago, with the phone back there', setByPhone(300), north(-140), false, 'stands'],
  ['of nine minutes ago, without a position', setByPhone(9), undefined, false, 'stands'],
  ['of ten minutes ago, without a position', setByPhone(10), undefined, false, 'unsure'],
  ['of nine minutes ago, with the phone probably elsewhere', setByPhone(9), north(390, vague), false, 'stands'],
  ['of nine minutes ago, with the phone surely elsewhere', setByPhone(9), north(410, vague), false, 'moved'],
  ['of ten minutes ago, with the phone probably there', setByPhone(10), north(0, vague), false, 'unsure'],
  ['that the phone has left two minutes ago', setByPhone(9), north(160, { minutesAgo: 2 }), false, 'moved'],
  ['where the phone was two minutes ago', setByPhone(10), north(0, { minutesAgo: 2 }), false, 'unsure'],
])('before an order, a pick-up %s', (_case, pickup, position, needsNoLook, verdict) => {
  expect([isFresh(pickup), verdictOn(pickup, position)]).toEqual([needsNoLook, verdict])
})

test.each([
  ['chosen before it, with the phone still there', chosenBefore, north(140), 'stands'],
  ['chosen before it, with the phone elsewhere', chosenBefore, north(160), 'moved'],
  ['chosen before it, without a position', chosenBefore, undefined, 'unsure'],
  ['chosen after it', { ...chosenBefore, chosenAt: NOW - MINUTE }, north(5000), 'stands'],
  ['set by the phone before it, without a position', setByPhone(7), undefined, 'unsure'],
  ['set by the phone after it, without a position', setByPhone(2), undefined, 'stands'],
])('after a ride, a pick-up %s', (_case, pickup, position, verdict) => {
  hasRidden()
  expect(staysOnMap({ at: NOW - 7 * MINUTE })).toBe(false)
  expect(verdictOn(pickup, position)).toBe(verdict)
})

test.each([
  ['that was chosen', chosenBefore],
  ['that the phone has set', setByPhone(2)],
])('a pick-up %s must be looked at if the passenger may have left it with a taxi', (_case, pickup) => {
  mayBeServed.mockReturnValue(true)
  expect([verdictOn(pickup), verdictOn(pickup, north(0))]).toEqual(['unsure', 'stands'])
})

test('a chosen pick-up that has waited in the search for ten minutes is checked like the phone’s', () => {
  const typed = { ...noSite(), location: HERE }
  expect(verdictOn(afterWaiting(typed, NOW - 9 * MINUTE), north(5000))).toBe('stands')
  expect(verdictOn(afterWaiting(typed, NOW - 10 * MINUTE), north(5000))).toBe('moved')
})
