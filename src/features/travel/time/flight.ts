import type { FlightInfo } from '@/common/api/taxi'
import { dateFormat, strToDate } from '@/common/time/date'

/** Whether a taxi can meet a flight: it has a number and a time of landing. */
export function isFlight(flight: Partial<FlightInfo> | null | undefined): flight is FlightInfo {
  const landing = flight?.flightArrtimeReadyDate
  return (
    Boolean(flight?.flightNo) && typeof landing === 'string' && landing !== '' && !Number.isNaN(+strToDate(landing))
  )
}

/**
 * The time of landing to show. It comes from the landing's date and time if possible, since the order contains these.
 */
export function landingOf({ flightArrtimeReadyDate: landing, flightArrtimeReadyTime }: FlightInfo): string {
  const clock = /\d\d:\d\d/.exec(landing)?.[0] ?? flightArrtimeReadyTime ?? ''
  return `${dateFormat(landing, 'MM月DD日 dddd')} ${clock}`
}
