/*
 * Checks that the date wheels offer and choose only real days between the two limits, and where
 * they start.
 */
import { expect, test } from 'vitest'
import { daysAround, dayText, firstDay } from './days'

const [MIN, MAX] = ['1900-03-15', '2026-06-10']

// The last two numbers count the months and the days on offer. In 1900 the months run from March
// to December, which is 10, and the days of that March from the 15th to the 31st, which is 17.
test.each([
  ['the 31st in a short month', [2001, 4, 31], '2001-04-30', 12, 30],
  ['a leap day', [2000, 2, 29], '2000-02-29', 12, 29],
  ['a leap day in another year', [2001, 2, 29], '2001-02-28', 12, 28],
  ['after the last day', [2026, 11, 20], '2026-06-10', 6, 10],
  ['an earlier month of the last year', [2026, 5, 20], '2026-05-20', 6, 31],
  ['before the first day', [1900, 1, 2], '1900-03-15', 10, 17],
])('the wheels offer only real days within the limits: %s', (_, wish, date, months, days) => {
  const { columns, chosen } = daysAround(wish, MIN, MAX)
  expect([dayText(chosen), columns[1]!.length, columns[2]!.length]).toEqual([date, months, days])
})

test.each([
  ['1988-08-08 00:00:00', '1988-08-08'],
  ['2030-01-01', MAX],
  ['1800-12-31', MIN],
])('they start for %s on %s', (date, start) => {
  expect(dayText(firstDay(date, MIN, MAX))).toBe(start)
})

// The upper limit here is long past, so today is cut down to it and the result doesn't depend on
// the day of the run.
test.each([null, '', 'unknown'])('without a day (%s) they start as near to today as they can', (date) => {
  expect(dayText(firstDay(date, MIN, '2001-02-03'))).toBe('2001-02-03')
})
