import { dateFormat } from '@/common/time/date'
import { isChinese, t } from '@/locale'

/** A row of a wheel: a month with its days, or a day. */
export type WheelRow = { text: string; date: string; days?: WheelRow[] }

const monthLabel = (date: string) => dateFormat(date, isChinese.value ? 'MM月' : 'MMM')
const dayLabel = (date: string) => date.slice(-2) + t('HkMacao.HkMacao.day')
const monthOf = (date: string) => date.slice(0, 7)

export const dateLabel = (date: string) => [monthLabel(date), dayLabel(date)].join(isChinese.value ? '' : ' ')

export const monthsOf = (dates: string[]): WheelRow[] =>
  [...new Set(dates.map(monthOf))].map((month) => ({
    text: monthLabel(month),
    date: month,
    days: dates.filter((date) => monthOf(date) === month).map((date) => ({ text: dayLabel(date), date })),
  }))
