import dayjs, { type Dayjs } from 'dayjs'
import 'dayjs/locale/zh-cn'
import utc from 'dayjs/plugin/utc'
import { isChinese } from '@/locale'
import { TOLERANCE, lead } from './backEndClock'

dayjs.extend(utc)

/** A server's text ("YYYY-MM-DD HH:mm:ss" in Macau's time), a moment in milliseconds, or a date; nothing means now. */
export type DateValue = string | number | Date | null | undefined

const SERVER_FORM = 'YYYY-MM-DD HH:mm:ss'
const PATTERN_PARTS = /yyyy|YYYY|MMM|MM|DD|HH|mm|ss|dddd|ddd/g
const MINUTE = 60_000
/** Macau's clock, which knows no summer time, is ahead of UTC by this much, wherever the phone is. */
const OFFSET = 480 * MINUTE

/**
 * Milliseconds by which Macau's clock is ahead of the phone's UTC. All moments are on the phone's clock, so that they
 * can be compared with `Date.now()` even if that is wrong.
 */
const ahead = () => OFFSET + lead

/** The moment on the phone's clock for a time that the back end gives in milliseconds. */
export const momentOf = (told: number) => told - lead

/** The present time: the phone's, or the back end's if the two differ too much. */
export const nowBy = (told: number, now = Date.now()) => (Math.abs(told - now) >= TOLERANCE ? told : now)

/** The date and time in Macau. Use it to read and to count; as a moment it would be too late by `ahead`. */
const clockOf = (value?: DateValue | false): Dayjs =>
  dayjs.utc(typeof value === 'string' && value ? value : new Date(value || Date.now()).getTime() + ahead())

function write(day: Dayjs, pattern: string): string {
  if (!day.isValid()) return day.format()
  const named = day.locale(isChinese.value ? 'zh-cn' : 'en')
  return pattern.replace(PATTERN_PARTS, (part) => named.format(part === 'yyyy' ? 'YYYY' : part))
}

/**
 * Patterns know yyyy, MM, DD, HH, mm, ss, dddd, the weekday, and the short names MMM and ddd; anything else stands for
 * itself.
 */
export function dateFormat(value?: DateValue | false, pattern = 'yyyy-MM-DD'): string {
  return write(clockOf(value), pattern)
}

/** The date so many days after today, or after the day of `base`. */
export function addDate(days = 0, pattern = 'yyyy-MM-DD', base?: DateValue): string {
  return write(clockOf(base).add(days, 'day'), pattern)
}

/** The number of days from today to the day of `date`: 1 is tomorrow. */
export const daysUntil = (date: string) => clockOf(date).startOf('day').diff(clockOf().startOf('day'), 'day')

/** Counts from 0, Monday. */
const weekdayIn = (day: Dayjs) => (day.day() + 6) % 7
export const weekdayOf = (date: string) => weekdayIn(clockOf(date))

export function minuteOfDay(value: DateValue): number {
  const clock = clockOf(value)
  return clock.hour() * 60 + clock.minute()
}

function daysFrom(base: Dayjs, start: number, end: number): Dayjs[] {
  return Array.from({ length: Math.max(0, end - start) }, (_, index) => base.add(start + index, 'day'))
}

/** The days from `start` to before `end`, counted from `base`. */
export function generateDate(start = 0, end = 45, base?: DateValue) {
  return daysFrom(clockOf(base), start, end).map((day) => ({
    date: write(day, 'MM月DD日'),
    weekday: write(day, 'dddd'),
    dates: write(day, 'yyyy-MM-DD'),
  }))
}

/** The days from `start` to `end`, both included; `weekday` counts from 0, Monday. */
export function generateUseDate(start = 0, end = 45) {
  return daysFrom(clockOf(), start, end + 1).map((day) => ({
    date: write(day, 'MM-DD'),
    week: write(day, 'dddd').replace('星期', '周'),
    stockDate: write(day, 'yyyy-MM-DD'),
    weekday: weekdayIn(day),
  }))
}

/** Reads the server's texts, with "-" or "/" and with or without a time; other texts give an invalid date. */
export function strToDate(value: DateValue): Date {
  if (typeof value !== 'string') return new Date(value || Date.now())
  const [year, month, ...rest] = value.split(/[-: /]/).map(Number)
  const clock = month === undefined ? dayjs.utc(value).valueOf() : Date.UTC(year!, month - 1, ...rest)
  return new Date(clock - ahead())
}

/** The moment of a text that has exactly the server's form, else NaN. */
function serverTime(text: string): number {
  const clock = dayjs.utc(text)
  return clock.format(SERVER_FORM) === text ? clock.valueOf() - ahead() : NaN
}

/** The moment `minutes` minutes after `start`, in milliseconds; NaN unless both are well formed. */
export function deadlineOf(start: string, minutes: number | string): number {
  return serverTime(start) + (/^\d+$/.test(String(minutes)) ? Number(minutes) * MINUTE : NaN)
}
