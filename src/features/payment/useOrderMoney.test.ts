import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { clearStorage } from '@/platform/storage'
import { mayBePaid, noteUnpaid, useOrderMoney } from './useOrderMoney'

const DAY = 24 * 3_600_000

beforeEach(() => {
  vi.useFakeTimers({ now: 0 })
  clearStorage()
})
afterEach(() => vi.useRealTimers())

function recalled(payment: string) {
  const money = useOrderMoney()
  money.recall(payment)
  return money
}

it.each([
  [6, true],
  [8, false],
])('%i days later, taken money is remembered: %s', (days, isCharged) => {
  recalled('ZORB 7').begin(268)('taken')
  vi.setSystemTime(days * DAY)
  expect(recalled('ZORB 7').isCharged.value).toBe(isCharged)
})

it('notes what came of an opened bank for its own order, whatever the page has turned to meanwhile', () => {
  const money = recalled('ZORB 7')
  const tell = money.begin(268)
  money.recall('ZORB 8')
  expect(money.isUntold.value).toBe(false)
  tell('taken')
  expect([money.isTaken.value, recalled('ZORB 7').isTaken.value]).toEqual([false, true])
})

it('goes on waiting on an open page, while one that is opened half an hour later only asks', () => {
  const money = recalled('ZORB 7')
  money.begin(268)('taken')
  vi.setSystemTime(31 * 60_000)
  const later = recalled('ZORB 7')
  expect([money.isTaken.value, later.isTaken.value, later.isUntold.value]).toEqual([true, false, true])
})

it.each([
  ['opened', 29, [true, true, true]],
  ['opened', 31, [false, false, true]],
  ['taken', 31, [true, true, true]],
] as const)('%s %i minutes ago: who is told to wait for a payment waits for something', (news, minutes, expected) => {
  recalled('CALL 7').begin(50)(news)
  vi.setSystemTime(minutes * 60_000)
  const { isAwaited, mayHavePaid } = recalled('CALL 7')
  expect([mayBePaid('CALL 7'), isAwaited.value, mayHavePaid.value]).toEqual(expected)
})

it('forgets the opened banks of an order once the passenger says that it isn’t paid, and nothing of others', () => {
  const money = recalled('CALL 7')
  money.begin(50)('opened')
  recalled('CALL 8').begin(60)
  noteUnpaid('CALL 7')
  expect([money.isUntold.value, mayBePaid('CALL 7'), mayBePaid('CALL 8')]).toEqual([false, false, true])
})

it.each([
  [true, [true, false]],
  [false, [false, true]],
])('a bank’s web page tells nothing, but the cashier shows that the order is paid: %s', (isPaid, expected) => {
  const money = recalled('CALL 7')
  money.begin(50)('opened')
  money.noteEnd({ isPaid })
  expect([money.isTaken.value, money.isUntold.value]).toEqual(expected)
})
