import { expect, test } from 'vitest'
import { flightDays } from './days'

const stop = (begin: string, end: string) => ({
  withdrawalBeginTime: `2026-06-${begin}:00`,
  withdrawalEndTime: `2026-06-${end}:00`,
})

test.each([
  [undefined, null, [15, 16, 17]],
  ['', {}, [15, 16, 17]],
  ['5', null, [15, 16, 17, 18, 19]],
  [3, stop('15 22:00', '17 06:00'), [15]],
  [4, stop('16 00:00', '17 00:00'), [15, 18]],
  [3, stop('14 12:00', '20 00:00'), []],
])('%j days with the stop %j are %j', (count, record, days) => {
  expect(flightDays('2026-06-15', count, record).map(({ dates }) => Number(dates.slice(-2)))).toEqual(days)
})
