import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { compareClocks, lead } from './backEndClock'
import { addDate, dateFormat, deadlineOf, momentOf, strToDate } from './date'

const NOON = '2026-06-15 12:00:00'
const noon = new Date('2026-06-15T12:00+08:00').getTime()
const [SECOND, MINUTE] = [1000, 60_000]

/** The back end answers. `waited` is the time since the phone has asked. */
const answer = (time: number, waited = 0) => compareClocks(new Date(time).toUTCString(), Date.now() - waited)

/** The back end answers twice at noon. */
function answerAtNoon(waited = 0) {
  answer(noon, waited)
  answer(noon, waited)
}

beforeEach(() => void vi.useFakeTimers({ now: noon }))
afterEach(() => {
  vi.setSystemTime(noon)
  answerAtNoon()
  vi.useRealTimers()
})

it.each([
  { phone: 'is 29 s fast', by: 29 * SECOND, counted: 0 },
  { phone: 'is 30 s fast', by: 30 * SECOND, counted: -30 * SECOND },
  { phone: 'is a day slow', by: -1440 * MINUTE, counted: 1440 * MINUTE },
  { phone: 'has waited for 29 s', by: MINUTE, waited: 29 * SECOND, counted: -MINUTE },
  { phone: 'may have slept for a minute', by: MINUTE, waited: MINUTE, counted: 0 },
])('a phone that $phone', ({ by, waited, counted }) => {
  vi.setSystemTime(noon + by)
  answerAtNoon(waited)
  expect(lead).toBe(counted)
})

it('an answer without a time leaves the last one’s', () => {
  vi.setSystemTime(noon + 12 * MINUTE)
  answer(noon)
  compareClocks(null, Date.now())
  answer(noon)
  expect(lead).toBe(-12 * MINUTE)
  compareClocks(null, Date.now())
  expect(lead).toBe(-12 * MINUTE)
})

it('a single answer with another time changes nothing, however often it comes', () => {
  answerAtNoon()
  for (const time of [60 * MINUTE, 0, 60 * MINUTE, 0]) {
    answer(noon + time)
    expect(lead).toBe(0)
  }
  answer(noon - 60 * MINUTE)
  answer(noon + 60 * MINUTE)
  expect(lead).toBe(0)
})

describe.each([12, 9 * 60, -14 * 60])('on a phone that is %s minutes fast', (minutes) => {
  beforeEach(() => {
    vi.setSystemTime(noon + minutes * MINUTE)
    answerAtNoon()
  })

  it('today and now are the back end’s', () =>
    expect([dateFormat(null, 'YYYY-MM-DD HH:mm:ss'), addDate(1)]).toEqual([NOON, '2026-06-16']))

  it('moments lie on the phone’s clock, and lead back to the same text', () => {
    expect([+strToDate(NOON), momentOf(noon), deadlineOf(NOON, 0)]).toEqual(Array(3).fill(Date.now()))
    expect(dateFormat(strToDate(NOON), 'YYYY-MM-DD HH:mm:ss')).toBe(NOON)
  })
})
