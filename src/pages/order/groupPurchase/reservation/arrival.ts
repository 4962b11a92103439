import type { Value } from '@/common/api/call'
import type { SaleGoodsExtent } from '@/common/api/purchase'
import { clockText } from '@/common/util/countdown'
import { addDate, generateDate } from '@/common/util/date'
import { t } from '@/locale'

const USUAL = { days: 45, minutes: 5 }
const DAY_IN_MINUTES = 24 * 60

export const reservationText = (key: string) => t(`order.groupPurchase_reservation.${key}`)

function minutesOf(time = '') {
  const [hours, minutes = NaN] = time.split(':').map(Number)
  return hours! * 60 + minutes
}

/** From a slot's start to its end. An interval that leads nowhere leaves the start. */
export function arrivalTimes(slot: string, interval?: Value | null): string[] {
  const [start, end] = slot.split('-').map(minutesOf) as [number, number?]
  if (Number.isNaN(start)) return []
  const step = Math.floor(Number(interval ?? USUAL.minutes))
  const span = Math.min(end ?? start, DAY_IN_MINUTES - 1) - start
  const steps = step > 0 && span > 0 ? Math.floor(span / step) : 0
  return [start, ...Array.from({ length: steps }, (_, index) => start + (index + 1) * step)].map(clockText)
}

export function slotsOf({ bookTimes, bookTimesInterval }: SaleGoodsExtent) {
  return (bookTimes ?? '')
    .split(',')
    .map((name) => ({ name: name.trim(), times: arrivalTimes(name, bookTimesInterval) }))
    .filter(({ name, times }) => name && times.length > 0)
}

export function daysOf({ earlyBookDate, lastBookDate }: SaleGoodsExtent) {
  const names = { [addDate(0)]: reservationText('today'), [addDate(1)]: reservationText('tomorrow') }
  return generateDate(Number(earlyBookDate ?? 0), Number(lastBookDate ?? USUAL.days)).map(({ dates, weekday }) => ({
    date: dates,
    label: names[dates] ?? weekday.slice(0, 3),
    note: dates.slice(5),
  }))
}

export type Slot = ReturnType<typeof slotsOf>[number]
/** Two slots may share a time, so a choice names both. */
export type ChosenTime = { slot: number; time: number }
