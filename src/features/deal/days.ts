import type { Id, Value } from '@/common/api/call'
import type { SaleGoodsSpec } from '@/common/api/deals'
import type { ExcludeDate, SaleGoodsExtent } from '@/common/api/purchase'
import { addDate, dateFormat, daysUntil, generateUseDate, strToDate, weekdayOf } from '@/common/util/date'
import { isNotEmpty } from '@/common/util/text'

/** One day of use at one store. `weekday` counts from 0, Monday. */
export type DateStock = ReturnType<typeof generateUseDate>[number] & {
  stockNumber: number
  /** Closed by a rule, whatever its stock. */
  disabled: boolean
  storeId?: Id
  price?: Value
}

/** Whose days are wanted, and by which rules. */
export type DayRules = {
  goodsId: Id
  storeId?: Id
  extent: SaleGoodsExtent
  /** 0 never runs out. Where it isn't told, the stock tells. */
  stockType?: Value
  excludeDates?: readonly ExcludeDate[] | null
  /** Such as "10:00-12:00". A day on which all of them are closed is closed. */
  slots?: readonly string[]
  /** Before the purchase: no day lies before the sale, and each has the package's price. */
  saleBeginTime?: string
  spec?: SaleGoodsSpec
}

/** What the back end knows of the days. */
export type DayFacts = {
  stock: readonly { stockDate: string; stockNumber: Value }[]
  holidays: readonly { holidayDate: string }[]
}

const UNLIMITED = 99_999
const DAY = 24 * 60 * 60_000
const SATURDAY = 5
const WEEK = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'] as const

/** A missing count is no count, and never 0. */
const countOf = (value?: Value | null) => ((value ?? '') === '' ? NaN : Number(value))

/** A date's price wins over the weekday's, and that over the market price. */
export function getCustomPrice(spec: SaleGoodsSpec, date: string): Value {
  const ofWeekday = spec[`${WEEK[weekdayOf(date)]!}Price`]
  const ofDate = spec.salePriceList?.find(({ saleDate }) => saleDate === date)?.salePrice
  if (isNotEmpty(ofDate)) return ofDate!
  return Number(ofWeekday) ? ofWeekday! : spec.marketPrice
}

const closesDay = ({ type, excludeTimeSlot }: ExcludeDate) => Number(type) === 1 || !excludeTimeSlot

/** The moment at which a slot ends, on the next day where it goes on past midnight; NaN for one without times. */
function endOf(slot: string, date: string): number {
  const [start = NaN, end = NaN] = slot.split('-').map((time) => strToDate(`${date} ${time.trim()}`).getTime())
  return end <= start ? end + DAY : end
}

/** Whether a slot can't be chosen on this date, by a rule or because it is over. Without a date all are open. */
export const isSlotClosed = (excludeDates: DayRules['excludeDates'], slot: string, date?: string) =>
  Boolean(date) &&
  (endOf(slot, date!) <= Date.now() ||
    (excludeDates ?? []).some((one) => !closesDay(one) && one.excludeDate === date && one.excludeTimeSlot === slot))

export const canBeChosen = (day?: DateStock) => Boolean(day && !day.disabled && day.stockNumber > 0)

/** The day of this date, if it can be chosen. */
export const openDay = (days: readonly DateStock[], date?: string) =>
  days.find((day) => day.stockDate === date && canBeChosen(day))

/** Today's cut-off in milliseconds; NaN without one. */
function cutOffOf({ deferTime }: SaleGoodsExtent): number {
  return deferTime ? strToDate(`${dateFormat()} ${deferTime}`).getTime() : NaN
}

/** When the days change by themselves: at the cut-off, when a slot of today ends, and at midnight. */
export function nextChangeOf({ extent, slots = [] }: DayRules): number {
  const moments = [cutOffOf(extent), ...slots.map((slot) => endOf(slot, dateFormat())), strToDate(addDate(1)).getTime()]
  return Math.min(...moments.filter((moment) => moment > Date.now()))
}

/** Counted from today; NaN without one. */
export function firstDayOf({ extent, saleBeginTime }: Pick<DayRules, 'extent' | 'saleBeginTime'>): number {
  const earliest = countOf(Date.now() >= cutOffOf(extent) ? extent.deferDay : extent.earliestDay)
  return earliest + (saleBeginTime ? Math.max(0, daysUntil(saleBeginTime) || 0) : 0)
}

function lastDayOf({ extent }: DayRules): number {
  const untilLast = extent.lastSelectDate ? daysUntil(extent.lastSelectDate) || 0 : Infinity
  return Math.min(countOf(extent.lastDay), untilLast)
}

/** The days that are offered now. */
export function dateStockOf(rules: DayRules, { stock, holidays }: DayFacts): DateStock[] {
  const { extent, excludeDates, slots = [], stockType, storeId, spec } = rules
  const [first, last] = [firstDayOf(rules), lastDayOf(rules)]
  if (!(first <= last)) return []
  // Of what never runs out no stock is kept.
  const isEndless = isNotEmpty(stockType) ? countOf(stockType) === 0 : stock.length === 0

  return generateUseDate(first, last).map((day) => {
    const date = day.stockDate
    const left = Number(stock.find(({ stockDate }) => stockDate === date)?.stockNumber ?? 0)
    const disabled =
      (countOf(extent.weekUse) === 0 && day.weekday >= SATURDAY) ||
      (countOf(extent.holidayUse) === 0 && holidays.some(({ holidayDate }) => holidayDate === date)) ||
      (excludeDates ?? []).some((one) => one.excludeDate === date && closesDay(one)) ||
      (slots.length > 0 && slots.every((slot) => isSlotClosed(excludeDates, slot, date)))
    const stockNumber = isEndless ? UNLIMITED : left
    return { ...day, stockNumber, disabled, storeId, price: spec && getCustomPrice(spec, date) }
  })
}
