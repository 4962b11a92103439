import type { Id, Value } from '@/common/api/call'
import type { SaleGoodsSpec } from '@/common/api/deals'
import type { ExcludeDate, SaleGoodsExtent } from '@/common/api/purchase'
import { isNotEmpty } from '@/common/text/text'
import { addDate, dateFormat, daysUntil, generateUseDate, strToDate, weekdayOf } from '@/common/time/date'

/** A day of use at a store. `weekday` counts from 0, Monday. */
export type DateStock = ReturnType<typeof generateUseDate>[number] & {
  stockNumber: number
  /** A rule closes the day, whatever its stock. */
  disabled: boolean
  storeId?: Id
  price?: Value
}

/** The package and the store whose days are wanted, and the rules for them. */
export type DayRules = {
  goodsId: Id
  storeId?: Id
  extent: SaleGoodsExtent
  /** 0: the stock never runs out. If this is missing, the stock itself tells. */
  stockType?: Value
  excludeDates?: readonly ExcludeDate[] | null
  /** Time slots such as "10:00-12:00". If all of them are closed on a day, the day is closed. */
  slots?: readonly string[]
  /** Given before the purchase: no day lies before the sale, and each day has the package's price. */
  saleBeginTime?: string
  spec?: SaleGoodsSpec
}

/** The back end's data about the days. */
export type DayFacts = {
  stock: readonly { stockDate: string; stockNumber: Value }[]
  holidays: readonly { holidayDate: string }[]
}

const UNLIMITED = 99_999
const DAY = 24 * 60 * 60_000
const SATURDAY = 5
const WEEK = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'] as const

/** A missing number is NaN, not 0. */
const countOf = (value?: Value | null) => ((value ?? '') === '' ? NaN : Number(value))

/** The price on a date. A date's own price comes before the weekday's, and that before the market price. */
export function getCustomPrice(spec: SaleGoodsSpec, date: string): Value {
  const ofWeekday = spec[`${WEEK[weekdayOf(date)]!}Price`]
  const ofDate = spec.salePriceList?.find(({ saleDate }) => saleDate === date)?.salePrice
  if (isNotEmpty(ofDate)) return ofDate!
  return Number(ofWeekday) ? ofWeekday! : spec.marketPrice
}

const closesDay = ({ type, excludeTimeSlot }: ExcludeDate) => Number(type) === 1 || !excludeTimeSlot

/** The moment at which a time slot ends, on the next day if it passes midnight. NaN for a slot without times. */
export function endOf(slot: string, date: string): number {
  const [start = NaN, end = NaN] = slot.split('-').map((time) => strToDate(`${date} ${time.trim()}`).getTime())
  return end <= start ? end + DAY : end
}

/**
 * Whether a time slot can't be chosen on this date, because of a rule or because it is over. Without a date all slots
 * are open.
 */
export const isSlotClosed = (excludeDates: DayRules['excludeDates'], slot: string, date?: string) =>
  Boolean(date) &&
  (endOf(slot, date!) <= Date.now() ||
    (excludeDates ?? []).some((one) => !closesDay(one) && one.excludeDate === date && one.excludeTimeSlot === slot))

export const canBeChosen = (day?: DateStock) => Boolean(day && !day.disabled && day.stockNumber > 0)

/** The day of this date, if it can be chosen. */
export const openDay = (days: readonly DateStock[], date?: string) =>
  days.find((day) => day.stockDate === date && canBeChosen(day))

/** The time of today after which later days count, in milliseconds; NaN if there is none. */
function cutOffOf({ deferTime }: SaleGoodsExtent): number {
  return deferTime ? strToDate(`${dateFormat()} ${deferTime}`).getTime() : NaN
}

/** The moment at which the days change by themselves: at today's cut-off, when a slot of today ends, or at midnight. */
export function nextChangeOf({ extent, slots = [] }: DayRules): number {
  const moments = [cutOffOf(extent), ...slots.map((slot) => endOf(slot, dateFormat())), strToDate(addDate(1)).getTime()]
  return Math.min(...moments.filter((moment) => moment > Date.now()))
}

/** The first day of use, counted from today; NaN if there is none. */
export function firstDayOf({ extent, saleBeginTime }: Pick<DayRules, 'extent' | 'saleBeginTime'>): number {
  const earliest = countOf(Date.now() >= cutOffOf(extent) ? extent.deferDay : extent.earliestDay)
  return earliest + (saleBeginTime ? Math.max(0, daysUntil(saleBeginTime) || 0) : 0)
}

function lastDayOf({ extent }: Pick<DayRules, 'extent'>): number {
  const untilLast = extent.lastSelectDate ? daysUntil(extent.lastSelectDate) || 0 : Infinity
  return Math.min(countOf(extent.lastDay), untilLast)
}

/** The last day of use lies before the first one. */
export const isOver = (rules: Pick<DayRules, 'extent' | 'saleBeginTime'>) => lastDayOf(rules) < firstDayOf(rules)

export const closesOnHolidays = ({ holidayUse }: SaleGoodsExtent) => countOf(holidayUse) === 0

/** The days that can be offered now. */
export function dateStockOf(rules: DayRules, { stock, holidays }: DayFacts): DateStock[] {
  const { extent, excludeDates, slots = [], stockType, storeId, spec } = rules
  const [first, last] = [firstDayOf(rules), lastDayOf(rules)]
  if (!(first <= last)) return []
  // A package that never runs out has no stock for its days.
  const isEndless = isNotEmpty(stockType) ? countOf(stockType) === 0 : stock.length === 0

  return generateUseDate(first, last).map((day) => {
    const date = day.stockDate
    const left = Number(stock.find(({ stockDate }) => stockDate === date)?.stockNumber ?? 0)
    const disabled =
      (countOf(extent.weekUse) === 0 && day.weekday >= SATURDAY) ||
      (closesOnHolidays(extent) && holidays.some(({ holidayDate }) => holidayDate === date)) ||
      (excludeDates ?? []).some((one) => one.excludeDate === date && closesDay(one)) ||
      (slots.length > 0 && slots.every((slot) => isSlotClosed(excludeDates, slot, date)))
    const stockNumber = isEndless ? UNLIMITED : left
    return { ...day, stockNumber, disabled, storeId, price: spec && getCustomPrice(spec, date) }
  })
}
