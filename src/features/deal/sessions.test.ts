import { expect, it } from 'vitest'
import { dateFormat, strToDate } from '@/common/time/date'
import { renewalOf } from './sessions'

const session = (begin: string, end: string, boothStatus: number | string) => ({
  id: begin,
  sessionTime: `2026-03-10 ${begin}:00`,
  sessionEndTime: `2026-03-10 ${end}:00`,
  boothStatus,
})
const MORNING = session('10:00', '12:00', 1)
const NOON = session('12:00', '14:00', '0')

it.each([
  ['one ends', '11:00', [MORNING, NOON], '12:00'],
  ['one begins', '11:00', [session('08:00', '10:00', 2), NOON], '12:00'],
  ['a minute after an answer that hadn’t noticed', '12:00', [MORNING, NOON], '12:01'],
  ['midnight comes', '15:00', [session('12:00', '14:00', 2)], '00:00'],
  ['midnight comes, where no time is told', '15:00', [{ ...NOON, sessionTime: '' }], '00:00'],
])('sessions are asked for again when %s', (_, askedAt, sessions, expected) =>
  expect(dateFormat(renewalOf(sessions, strToDate(`2026-03-10 ${askedAt}:00`).getTime()), 'HH:mm')).toBe(expected),
)
