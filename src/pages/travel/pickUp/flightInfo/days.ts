import type { Value } from '@/common/api/call'
import type { PlatformWithdrawal } from '@/common/api/notice'
import { isWithin, noticeSpan } from '@/common/showing/serviceStop'
import { generateDate } from '@/common/time/date'

const USUAL_DAYS = 3

export type FlightDay = ReturnType<typeof flightDays>[number]

/** Today and the following days, without those that begin while the operator has stopped the service. */
export function flightDays(
  today: string,
  flightOrderTimeDelayMax: Value | undefined,
  stop?: Partial<PlatformWithdrawal> | null,
) {
  const span = noticeSpan(stop)
  return generateDate(0, Number(flightOrderTimeDelayMax) || USUAL_DAYS, today)
    .filter(({ dates }) => !isWithin(span, dates))
    .map((day) => ({ ...day, text: `${day.weekday} ${day.date}` }))
}
