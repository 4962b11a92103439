import type { Value } from '@/common/api/call'
import type { SaleGoodsExtent } from '@/common/api/purchase'
import { clockText } from '@/common/time/countdown'
import { addDate, dateFormat, generateDate } from '@/common/time/date'
import { t } from '@/locale'

const USUAL = { days: 45, minutes: 5 }
const DAY_IN_MINUTES = 24 * 60

export const reservationText = (key: string) => t(`order.groupPurchase_reservation.${key}`)

function minutesOf(time = '') {
  const [hours, minutes = NaN] = time.split(':').map(Number)
  return hours! * 60 + minutes
}

/** The times from a slot's start to its end. If the interval is unusable, only the start. */
export function arrivalTimes(slot: string, interval?: Value | null): string[] {
  const [start, end] = slot.split('-').map(minutesOf) as [number, number?]
  if (Number.isNaN(start)) return []
  const step = Math.floor(Number(interval ?? USUAL.minutes))
  const span = Math.min(end ?? start, DAY_IN_MINUTES - 1) - start
  const steps = step > 0 && span > 0 ? Math.floor(span / step) : 0
  return [start, ...Array.from({ length: steps }, (_, index) => start + (index + 1) * step)].map(clockText)
}

/** The slots of a date with their times. Today offers only times that still lie ahead. */
export function slotsOf({ bookTimes, bookTimesInterval }: SaleGoodsExtent, date?: string, now = Date.now()) {
  const isAhead = (time: string) => date !== dateFormat(now) || time > dateFormat(now, 'HH:mm')
  return (bookTimes ?? '')
    .split(',')
    .map((name) => ({ name: name.trim(), times: arrivalTimes(name, bookTimesInterval).filter(isAhead) }))
    .filter(({ name, times }) => name && times.length > 0)
}

export function daysOf(extent: SaleGoodsExtent, now = Date.now()) {
  const [today, tomorrow] = [dateFormat(now), addDate(1, undefined, now)]
  const names = { [today]: reservationText('today'), [tomorrow]: reservationText('tomorrow') }
  const isOver = (date: string) => slotsOf(extent, date, now).length === 0 && slotsOf(extent).length > 0
  return generateDate(Number(extent.earlyBookDate ?? 0), Number(extent.lastBookDate ?? USUAL.days), now)
    .filter(({ dates }) => !isOver(dates))
    .map(({ dates, weekday }) => ({ date: dates, label: names[dates] ?? weekday.slice(0, 3), note: dates.slice(5) }))
}

export type Slot = ReturnType<typeof slotsOf>[number]
/** The chosen time with its slot, since two slots may contain the same time. */
export type ChosenTime = { slot: string; time: string }

/** The tapped time if the day offers it, otherwise the day's first one. */
export function timeAmong(slots: Slot[], tapped?: ChosenTime): ChosenTime | undefined {
  if (slots.some(({ name, times }) => name === tapped?.slot && times.includes(tapped.time))) return tapped
  return slots[0] && { slot: slots[0].name, time: slots[0].times[0]! }
}
