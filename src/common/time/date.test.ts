import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { setLocale } from '@/locale'
import {
  addDate,
  dateFormat,
  daysUntil,
  deadlineOf,
  generateDate,
  generateUseDate,
  minuteOfDay,
  strToDate,
} from './date'

const NOW = '2024-05-01T10:03:30'
const inMacau = (time: string) => new Date(`${time}+08:00`)

beforeEach(async () => {
  vi.useFakeTimers({ now: inMacau(NOW) })
  await setLocale('zh-Hant')
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

describe.each(['Asia/Macau', 'America/New_York'])('on a phone in %s', (zone) => {
  beforeEach(() => void vi.stubEnv('TZ', zone))

  describe('writing dates', () => {
    it.each([
      [() => dateFormat(), '2024-05-01'],
      [() => dateFormat(''), '2024-05-01'],
      [() => dateFormat('2024-12-09 08:05:03', 'YYYY/MM/DD HH:mm:ss'), '2024/12/09 08:05:03'],
      [() => dateFormat('2024-12-09 08:05:03', 'MM月DD日 HH:mm'), '12月09日 08:05'],
      [() => dateFormat('nonsense', 'MM-DD'), 'Invalid Date'],
      [() => dateFormat(inMacau('2024-12-09T00:05'), 'MM-DD HH:mm'), '12-09 00:05'],
      [() => addDate(31, 'MM-DD'), '06-01'],
      [() => addDate(1, 'MM-DD', '2024-02-28 23:59:00'), '02-29'],
    ])('%s gives %s', (write, expected) => expect(write()).toBe(expected))

    it('names weekdays in the language that the app has now', async () => {
      expect(dateFormat('2024-05-06', 'dddd')).toBe('星期一')
      await setLocale('en')
      expect(dateFormat('2024-05-06', 'dddd, ddd. MMM')).toBe('Monday, Mon. May')
    })
  })

  describe('coming days', () => {
    it('leaves out the last day of a picker and counts from its base', () => {
      expect(generateDate(0, 30)).toHaveLength(30)
      expect(generateDate(1, 3, '2024-02-28 23:59:00')).toEqual([
        { date: '02月29日', weekday: '星期四', dates: '2024-02-29' },
        { date: '03月01日', weekday: '星期五', dates: '2024-03-01' },
      ])
    })

    it('includes the last day of a stock calendar and counts weekdays from Monday', async () => {
      expect(generateUseDate(0, 1)).toEqual([
        { date: '05-01', week: '周三', stockDate: '2024-05-01', weekday: 2 },
        { date: '05-02', week: '周四', stockDate: '2024-05-02', weekday: 3 },
      ])
      await setLocale('en')
      expect(generateUseDate(4, 5).map(({ week, weekday }) => [week, weekday])).toEqual([
        ['Sunday', 6],
        ['Monday', 0],
      ])
    })
  })

  it.each([
    ['2024-05-01 10:00:00', inMacau('2024-05-01T10:00')],
    ['2024/05/01', inMacau('2024-05-01T00:00')],
    [null, inMacau(NOW)],
    [86_400_000, new Date(86_400_000)],
    ['2024-05-01T10:00:00', new Date(NaN)],
    ['', new Date(NaN)],
  ])('reads %s', (value, expected) => expect(strToDate(value)).toEqual(expected))
})

describe('while the clocks of New York change', () => {
  beforeEach(() => void vi.stubEnv('TZ', 'America/New_York'))

  // When the phone's own summer time begins, an hour is missing on its clock, and when it ends, an hour comes twice.
  it.each(['2024-03-10 02:30:00', '2024-11-03 01:30:00', '2024-03-10 15:30:00', '2024-11-03 14:30:00'])(
    '%s is a time like any other',
    (time) => {
      const moment = inMacau(time.replace(' ', 'T'))
      vi.setSystemTime(moment)
      expect(strToDate(time)).toEqual(moment)
      expect([time, moment, null].map((value) => dateFormat(value, 'YYYY-MM-DD HH:mm:ss'))).toEqual([time, time, time])
      expect(minuteOfDay(moment)).toBe(minuteOfDay(time))
      expect(deadlineOf(time, 12)).toBe(moment.getTime() + 12 * 60_000)
      expect(daysUntil(addDate(1))).toBe(1)
    },
  )
})
