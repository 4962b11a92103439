import { expect, it } from 'vitest'
import type { PlatformWithdrawal } from '@/common/api/notice'
import { generateDate } from '@/common/util/date'
import { isStopped, monthsOf, positionOf } from './dates'

const monthsFrom = (today: string) => monthsOf(generateDate(0, 30, today).map(({ dates }) => dates))

it.each([
  ['2027-01-31', ['01月 31 to 31', '02月 01 to 28', '03月 01 to 01']],
  ['2027-01-01', ['01月 01 to 30']],
  ['2026-12-20', ['12月 20 to 31', '01月 01 to 18']],
])('from %s the wheels hold %j', (today, expected) => {
  const spans = monthsFrom(today).map(
    ({ text, days }) => `${text} ${days![0]!.text.slice(0, 2)} to ${days!.at(-1)!.text.slice(0, 2)}`,
  )
  expect(spans).toEqual(expected)
})

it('finds a day of the next year on the wheels', () =>
  expect(positionOf(monthsFrom('2026-12-20'), '2027-01-03')).toEqual([1, 2]))

it.each([
  ['1', '2027-03-15 00:00:00', [15, 16]],
  [1, '2027-03-15 00:00:01', [16]],
  [0, '2027-03-15 00:00:00', []],
  [1, undefined, []],
])('a stop with the flag %j from %s until the 16th blocks %j', (bizWithdrawalFlag, bizWithdrawalBeginTime, days) => {
  const stop = { bizWithdrawalFlag, bizWithdrawalBeginTime, bizWithdrawalEndTime: '2027-03-16 23:59:59' }
  expect([14, 15, 16, 17].filter((day) => isStopped(stop as PlatformWithdrawal, `2027-03-${day}`))).toEqual(days)
})
