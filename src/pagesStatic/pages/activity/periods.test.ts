import { expect, it } from 'vitest'
import { getPeriodKey } from './periods'

const at = (time: string) => new Date(time.replace(' ', 'T')).getTime()

it.each([
  ['nationalDay', ['10-01', '10-07']],
  ['macauReturn', ['12-21', '12-27']],
  ['normal', ['10-12', '10-30', '12-01', '12-17', '12-28', '12-31']],
  ['none', ['01-01', '09-30', '10-08', '10-11', '10-31', '11-15', '12-18', '12-20']],
])('is %s on %j of any year', (key, days) => {
  expect(days.map((day) => getPeriodKey(at(`2031-${day} 12:00`), 0))).toEqual(days.map(() => key))
})

it.each([
  ['2026-10-05 10:00:00', '2026-11-01 10:00:00', 'nationalDay'],
  ['2026-10-08 00:00:10', '2026-10-07 23:59:50', 'nationalDay'],
  ['2026-10-08 00:00:20', '2026-10-07 23:59:50', 'none'],
  ['no time', '2026-12-21 00:00:00', 'macauReturn'],
])('server %s, phone %s: %s', (server, phone, key) => {
  expect(getPeriodKey(at(server), at(phone))).toBe(key)
})
