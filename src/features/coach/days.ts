import { generateDate } from '@/common/time/date'

const DAYS_ON_SALE = 30

export type Day = { date: string; label: string; note: string }

/** The days for which tickets are sold, today first. */
export const daysOnSale = (today: string): Day[] =>
  generateDate(0, DAYS_ON_SALE, today).map(({ dates, date, weekday }) => ({ date: dates, label: date, note: weekday }))

export const laterOf = (date: string, other: string) => (date > other ? date : other)

/** The nearest day on sale. A date that was chosen before midnight may be over. */
export function within(days: Day[], date: string): string {
  const last = days.at(-1)!.date
  return date > last ? last : laterOf(date, days[0]!.date)
}
