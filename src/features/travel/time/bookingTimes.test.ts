import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { alert } from '@/common/showing/toast'
import { loadTexts, setLocale } from '@/locale'
import { type BookingWindow, type Slots, checkTime, offeredDays } from './bookingTimes'
import { dayName, timePickerOf } from './timeNames'
import { type TimeRow, acceptedTime, beginsBy, timeRows } from './timeWheels'

vi.mock('@/common/showing/toast')

const between = (earliest: string, latest: string): BookingWindow => ({
  earliestBookingTime: `2026-06-${earliest}:00`,
  latestBookingTime: `2026-06-${latest}:00`,
  isEnableAlternate: '1',
})
const WINDOW = between('15 10:57', '18 18:30')

beforeEach(async () => {
  await setLocale('zh-Hant')
  await loadTexts('start')
  vi.useFakeTimers({ now: new Date(2026, 5, 15, 10, 27) })
  vi.mocked(alert).mockClear()
})
afterEach(() => void vi.useRealTimers())

describe('the times on offer', () => {
  test('only the first and the last hour of the window are cut', () => {
    const days = offeredDays(WINDOW, {})
    const minutesOf = (day: number) => days[day]!.hours.map(({ minutes }) => minutes.length)
    expect(days.map(({ hours }) => `${hours[0]!.hour}-${hours.at(-1)!.hour}`)).toEqual([
      '11-23',
      '00-23',
      '00-23',
      '00-18',
    ])
    expect(minutesOf(0)).toEqual([11, ...Array(12).fill(12)])
    expect(minutesOf(3)).toEqual([...Array(18).fill(12), 6])
  })

  test.each([
    ['15 10:57', '18 18:30', '06-15 11:05', '06-18 18:25'],
    ['15 10:20', '18 18:57', '06-15 10:25', '06-18 18:55'],
    ['15 10:50', '18 18:00', '06-15 10:55', '06-18 17:55'],
    ['15 10:55', '18 00:00', '06-15 11:05', '06-17 23:55'],
    ['15 23:57', '18 00:03', '06-16 00:00', '06-18 00:00'],
    ['15 23:57', '16 01:00', '06-16 00:00', '06-16 00:55'],
    ['15 12:00', '15 14:00', '06-15 12:05', '06-15 23:55'],
  ])('from %s to %s they run from %s to %s, and no wheel is empty', (earliest, latest, first, last) => {
    const days = offeredDays(between(earliest, latest), {})
    const ends = [days[0]!.hours[0]!.minutes[0]!, days.at(-1)!.hours.at(-1)!.minutes.at(-1)!]
    expect(ends.map(({ useTime }) => useTime.slice(5, 16))).toEqual([first, last])
  })

  test('a long window ends after sixty whole days', () => {
    const days = offeredDays({ ...WINDOW, latestBookingTime: '2027-01-01 08:00:00' }, {})
    expect([days.length, days.at(-1)!.hours.length]).toEqual([60, 24])
  })

  test.each([
    {},
    { ...WINDOW, earliestBookingTime: '' },
    { ...WINDOW, latestBookingTime: null as never },
    { ...WINDOW, latestBookingTime: 'soon' },
    between('18 10:00', '15 10:00'),
    between('15 23:57', '15 23:59'),
  ])('there are none in %j', (limits) => expect(offeredDays(limits, {})).toEqual([]))
})

describe('full times', () => {
  const places = (timeKey: string, num: number) => ({ timeKey, num })
  const SLOTS: Slots = {
    full: { hours: { hour: ['2026061512'] }, minutes: { minute: ['202606151105', '202606151110', '202606151115'] } },
    alternates: {
      minutes: {
        minute: [
          places('202606151105', 3),
          places('202606151105', 0),
          places('202606151110', 0),
          places('202606151120', 2),
          places('202606151230', 10),
        ],
      },
    },
  }
  const FULL = '該時段已預約滿，請選擇其他時段'

  test.each([
    [[0, 0, 0], '1', '11 05(滿)(後補3)', '2026-06-15 11:05:00'],
    [[0, 0, 1], '1', '11 10(滿)(後補0)', '該時段預約後補已滿，請選擇其他時段'],
    [[0, 0, 2], '1', '11 15(滿)', FULL],
    [[0, 0, 3], '1', '11 20', '2026-06-15 11:20:00'],
    [[0, 1, 0], '1', '12(滿) 00(滿)', FULL],
    [[0, 1, 6], '1', '12(滿) 30(滿)(後補10)', '2026-06-15 12:30:00'],
    [[1, 12, 0], '1', '12 00', '2026-06-16 12:00:00'],
    [[0, 0, 0], '0', '11 05(滿)', FULL],
  ])('%j with alternates %s reads %s: %s', ([d, h, m], isEnableAlternate, text, outcome) => {
    const limits = { ...WINDOW, isEnableAlternate }
    const day = timeRows(offeredDays(limits, SLOTS), dayName)[d!]!
    const hour = day.rows![h!]!
    const minute = hour.rows![m!]!
    expect(`${hour.text} ${minute.text}`).toBe(text)
    expect([acceptedTime([day, hour, minute], limits), ...vi.mocked(alert).mock.calls.flat()].filter(Boolean)).toEqual([
      outcome,
    ])
  })

  test('null for a list means that nothing is full', () => {
    const nothing = { full: { hours: null, minutes: { minute: null } }, alternates: { minutes: null } } as never
    expect(offeredDays(WINDOW, nothing)).toEqual(offeredDays(WINDOW, {}))
  })
})

test.each([
  ['15 10:25', true, { reason: 'canNotChooseTime' }],
  ['15 10:55', true, { reason: 'earliestBookingTime', limit: '2026-06-15 11:00:00' }],
  ['15 11:00', false, undefined],
  ['18 18:30', false, undefined],
  ['18 18:35', true, { reason: 'latestBookingTime', limit: '2026-06-18 18:30:00' }],
])('the clock and the window are checked before the marks: %s', (time, isFull, refusal) => {
  const minute = { minute: time.slice(-2), useTime: `2026-06-${time}:00`, isFull }
  expect(checkTime(minute, between('15 11:00', '18 18:30'))).toEqual(refusal)
})

describe('the wheels open at the chosen time', () => {
  test.each([
    ['2026-06-16 08:30:00', '15 10:57', '06-16 08:30'],
    ['2026-06-16 08:30:00', '15 23:57', '06-16 08:30'],
    ['2026-06-15 15:30:00', '15 13:20', '06-15 15:30'],
    ['2026-06-15 11:05:00', '15 13:20', '06-15 13:25'],
    ['2026-06-19 09:00:00', '15 13:20', '06-18 18:25'],
    ['', '15 13:20', '06-15 13:25'],
  ])('«%s», when one can book from %s, opens at %s', (chosen, earliest, expected) => {
    const days = timeRows(offeredDays(between(earliest, '18 18:30'), {}), dayName)
    const standing = (rows: TimeRow[]) => rows.findLast((row) => beginsBy(row, chosen)) ?? rows[0]!
    const minute = standing(standing(standing(days).rows!).rows!)
    expect(minute.time!.useTime).toBe(`2026-${expected}:00`)
  })
})

describe('the names of a chosen time', () => {
  test.each([
    ['zh-Hant', '06月15日 11:05', '06月15日 星期一 11:05'],
    ['en', 'Jun. 15 11:05', 'Jun. 15 Mon. 11:05'],
  ])('are made of the time itself, in %s', async (language, useTimeName, useDayTimeName) => {
    await setLocale(language)
    const useTime = '2026-06-15 11:05:00'
    expect(timePickerOf({ useTime, useTimeName: 'another time' })).toEqual({ useTime, useTimeName, useDayTimeName })
  })

  test.each(['', 'tomorrow', 'Invalid Date', '2026-06-31 11:05:00', 5 as never])('%j is no time', (useTime) => {
    expect(timePickerOf({ useTime, useTimeName: '06月15日 11:05' })).toMatchObject({ useTime: '', useTimeName: '' })
  })
})
