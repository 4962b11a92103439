import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { setLocale } from '@/locale'
import { addDate, dateFormat, generateDate, generateUseDate, strToDate } from './date'

beforeEach(async () => {
  vi.useFakeTimers({ now: new Date(2024, 4, 1, 10, 3, 30) })
  await setLocale('zh-Hant')
})
afterEach(() => vi.useRealTimers())

describe('writing dates', () => {
  it.each([
    [() => dateFormat(), '2024-05-01'],
    [() => dateFormat(''), '2024-05-01'],
    [() => dateFormat('2024-12-09 08:05:03', 'YYYY/MM/DD HH:mm:ss'), '2024/12/09 08:05:03'],
    [() => dateFormat('2024-12-09 08:05:03', 'MM月DD日 HH:mm'), '12月09日 08:05'],
    [() => dateFormat('nonsense', 'MM-DD'), 'Invalid Date'],
    [() => addDate(31, 'MM-DD'), '06-01'],
  ])('%s gives %s', (write, expected) => expect(write()).toBe(expected))

  it('names weekdays in the language that the app has now', async () => {
    expect(dateFormat('2024-05-06', 'dddd')).toBe('星期一')
    await setLocale('en')
    expect(dateFormat('2024-05-06', 'dddd')).toBe('Monday')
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
  ['2024-05-01 10:00:00', new Date(2024, 4, 1, 10)],
  ['2024/05/01', new Date(2024, 4, 1)],
  [null, new Date(2024, 4, 1, 10, 3, 30)],
  [86_400_000, new Date(86_400_000)],
  ['2024-05-01T10:00:00', new Date(NaN)],
  ['', new Date(NaN)],
])('reads %s', (value, expected) => expect(strToDate(value)).toEqual(expected))
