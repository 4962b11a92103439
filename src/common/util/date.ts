import dayjs, { type Dayjs } from 'dayjs'
import 'dayjs/locale/zh-cn'
import { locale } from '@/locale'

/** A server's text ("YYYY-MM-DD HH:mm:ss" in the phone's own time), a moment in milliseconds, or a date; nothing means now. */
export type DateValue = string | number | Date | null | undefined

const SERVER_FORM = 'YYYY-MM-DD HH:mm:ss'
const PATTERN_PARTS = /yyyy|YYYY|MM|DD|HH|mm|ss|dddd/g
const MINUTE = 60_000

function write(day: Dayjs, pattern: string): string {
  if (!day.isValid()) return day.format()
  const local = day.locale(locale.value === 'en' ? 'en' : 'zh-cn')
  return pattern.replace(PATTERN_PARTS, (part) => local.format(part === 'yyyy' ? 'YYYY' : part))
}

/** Patterns know yyyy, MM, DD, HH, mm, ss and dddd, the weekday; anything else stands for itself. */
export function dateFormat(value?: DateValue | false, pattern = 'yyyy-MM-DD'): string {
  return write(dayjs(value || undefined), pattern)
}

/** Today and `days` days. */
export function addDate(days = 0, pattern = 'yyyy-MM-DD'): string {
  return write(dayjs().add(days, 'day'), pattern)
}

function daysFrom(base: Dayjs, start: number, end: number): Dayjs[] {
  return Array.from({ length: Math.max(0, end - start) }, (_, index) => base.add(start + index, 'day'))
}

/** The days from `start` to before `end`, counted from `base`. */
export function generateDate(start = 0, end = 45, base?: DateValue) {
  return daysFrom(dayjs(base || undefined), start, end).map((day) => ({
    date: write(day, 'MM月DD日'),
    weekday: write(day, 'dddd'),
    dates: write(day, 'yyyy-MM-DD'),
  }))
}

/** The days from `start` to `end`, both included; `weekday` counts from 0, Monday. */
export function generateUseDate(start = 0, end = 45) {
  return daysFrom(dayjs(), start, end + 1).map((day) => ({
    date: write(day, 'MM-DD'),
    week: write(day, 'dddd').replace('星期', '周'),
    stockDate: write(day, 'yyyy-MM-DD'),
    weekday: (day.day() + 6) % 7,
  }))
}

/** Reads the server's texts, with "-" or "/" and with or without a time; other texts give an invalid date. */
export function strToDate(value: DateValue): Date {
  if (typeof value !== 'string') return new Date(value || Date.now())
  const [year, month, ...rest] = value.split(/[-: /]/).map(Number)
  return month === undefined ? dayjs(value).toDate() : new Date(year!, month - 1, ...(rest as [number?]))
}

/** The moment of a text that has exactly the server's form, else NaN. */
function serverTime(text: string): number {
  const time = dayjs(text)
  return time.format(SERVER_FORM) === text ? time.valueOf() : NaN
}

/** The moment `minutes` minutes after `start`, in milliseconds; NaN unless both are well formed. */
export function deadlineOf(start: string, minutes: number | string): number {
  return serverTime(start) + (/^\d+$/.test(String(minutes)) ? Number(minutes) * MINUTE : NaN)
}
