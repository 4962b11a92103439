import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { clearStorage } from '@/platform/storage'
import { mayBePaid, noteUnpaid, useLaunched } from './useLaunched'

const DAY = 24 * 3_600_000

beforeEach(() => {
  vi.useFakeTimers({ now: 0 })
  clearStorage()
})
afterEach(() => vi.useRealTimers())

function recalled(payment: string) {
  const launched = useLaunched()
  launched.recall(payment)
  return launched
}

it.each([
  [6, true],
  [8, false],
])('%i days later, taken money is remembered: %s', (days, isCharged) => {
  recalled('ZORB 7').begin(268)('taken')
  vi.setSystemTime(days * DAY)
  expect(recalled('ZORB 7').isCharged.value).toBe(isCharged)
})

it('notes what came of a launch for its own order, whatever the page has turned to meanwhile', () => {
  const launched = recalled('ZORB 7')
  const tell = launched.begin(268)
  launched.recall('ZORB 8')
  expect(launched.isUntold.value).toBe(false)
  tell('taken')
  expect([launched.isTaken.value, recalled('ZORB 7').isTaken.value]).toEqual([false, true])
})

it('goes on waiting on an open page, while one that is opened half an hour later only asks', () => {
  const launched = recalled('ZORB 7')
  launched.begin(268)('taken')
  vi.setSystemTime(31 * 60_000)
  const later = recalled('ZORB 7')
  expect([launched.isTaken.value, later.isTaken.value, later.isUntold.value]).toEqual([true, false, true])
})

it.each([
  ['opened', 29, [true, true, true]],
  ['opened', 31, [false, false, true]],
  ['taken', 31, [true, true, true]],
] as const)('%s %i minutes ago: who is told to wait for a payment waits for something', (news, minutes, expected) => {
  recalled('CALL 7').begin(50)(news)
  vi.setSystemTime(minutes * 60_000)
  const { isLaunched, mayHavePaid } = recalled('CALL 7')
  expect([mayBePaid('CALL 7'), isLaunched.value, mayHavePaid.value]).toEqual(expected)
})

it('forgets what was launched for an order once the passenger says that it isn’t paid, and nothing of others', () => {
  const launched = recalled('CALL 7')
  launched.begin(50)('opened')
  recalled('CALL 8').begin(60)
  noteUnpaid('CALL 7')
  expect([launched.isUntold.value, mayBePaid('CALL 7'), mayBePaid('CALL 8')]).toEqual([false, false, true])
})

it.each([
  [true, [true, false]],
  [false, [false, true]],
])('a bank’s web page tells nothing, but the cashier shows that the order is paid: %s', (isPaid, expected) => {
  const launched = recalled('CALL 7')
  launched.begin(50)('opened')
  launched.noteEnd({ isPaid })
  expect([launched.isTaken.value, launched.isUntold.value]).toEqual(expected)
})
