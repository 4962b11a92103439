import { expect, it } from 'vitest'
import { generateDate } from '@/common/time/date'
import { monthsOf } from './dates'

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
