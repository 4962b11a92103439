import type { Value } from '@/common/api/call'
import type { PlatformWithdrawal } from '@/common/api/notice'
import { generateDate, strToDate } from '@/common/util/date'

const USUAL_DAYS = 3

export type FlightDay = ReturnType<typeof flightDays>[number]

/** Today and the following days, but none that begins while the operator has stopped the service. */
export function flightDays(flightOrderTimeDelayMax: Value | undefined, stop?: Partial<PlatformWithdrawal> | null) {
  const { withdrawalBeginTime: begin, withdrawalEndTime: end } = stop ?? {}
  const isStopped = (midnight: Date) => begin && end && strToDate(begin) <= midnight && midnight <= strToDate(end)
  return generateDate(0, Number(flightOrderTimeDelayMax) || USUAL_DAYS)
    .filter(({ dates }) => !isStopped(strToDate(dates)))
    .map((day) => ({ ...day, text: `${day.weekday} ${day.date}` }))
}
