import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { isWithin, noticeSpan, stopSpan } from './serviceStop'

beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-03-20T09:00:00') }))
afterEach(() => void vi.useRealTimers())

it('counts both ends of a window to it', () => {
  const notice = { withdrawalBeginTime: '2026-03-20 09:00:00', withdrawalEndTime: '2026-03-20 09:00:30' }
  const isTold = () => isWithin(noticeSpan(notice))
  expect(isTold()).toBe(true)
  vi.setSystemTime(new Date('2026-03-20T09:00:30.900'))
  expect(isTold()).toBe(true)
  vi.setSystemTime(new Date('2026-03-20T09:00:31'))
  expect(isTold()).toBe(false)
  expect(isWithin(noticeSpan({}))).toBe(false)
})

it.each([
  ['1', '2027-03-15 00:00:00', [15, 16]],
  [1, '2027-03-15 00:00:01', [16]],
  [0, '2027-03-15 00:00:00', []],
  ['0', '2027-03-15 00:00:00', []],
  [1, undefined, []],
])('a stop with the flag %j from %s until the 16th blocks %j', (bizWithdrawalFlag, bizWithdrawalBeginTime, days) => {
  const stop = { bizWithdrawalFlag, bizWithdrawalBeginTime, bizWithdrawalEndTime: '2027-03-16 23:59:59' }
  expect([14, 15, 16, 17].filter((day) => isWithin(stopSpan(stop), `2027-03-${day}`))).toEqual(days)
})
