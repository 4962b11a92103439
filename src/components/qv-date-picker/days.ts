import dayjs from 'dayjs'
import { dateFormat } from '@/common/time/date'

/** Year, month from 1, day. */
export type DayParts = number[]

const partsOf = (date: string): DayParts => date.split('-').map(Number)
const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => from + index)

export const dayText = ([year, month, day]: DayParts) => dayjs(new Date(year!, month! - 1, day)).format('YYYY-MM-DD')

/** The years, months and days on offer between two dates, and the date among them that is nearest to the wished one. */
export function daysAround(wish: DayParts, min: string, max: string): { columns: number[][]; chosen: DayParts } {
  const [first, last] = [partsOf(min), partsOf(max)]
  const columns: number[][] = []
  const chosen: DayParts = []
  for (const place of [0, 1, 2]) {
    const isAt = (limit: DayParts) => chosen.every((part, index) => part === limit[index])
    const most = place === 1 ? 12 : new Date(chosen[0]!, chosen[1]!, 0).getDate()
    const [from, to] = [isAt(first) ? first[place]! : 1, isAt(last) ? last[place]! : most]
    columns.push(range(from, to))
    chosen.push(Math.min(to, Math.max(from, wish[place]!)))
  }
  return { columns, chosen }
}

/** The date at which the wheels start: the given day, the limit if it lies beyond, or today if it is no date. */
export function firstDay(date: string | null | undefined, min: string, max: string): DayParts {
  const day = dateFormat(date && dayjs(date).isValid() ? date : null)
  if (day < min) return partsOf(min)
  return partsOf(day > max ? max : day)
}
