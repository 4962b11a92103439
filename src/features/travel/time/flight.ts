import type { FlightInfo } from '@/common/api/taxi'
import { dateFormat, strToDate } from '@/common/util/date'

/** A taxi can meet it: the flight has a number and a time of landing. */
export function isFlight(flight: Partial<FlightInfo> | null | undefined): flight is FlightInfo {
  const landing = flight?.flightArrtimeReadyDate
  return (
    Boolean(flight?.flightNo) && typeof landing === 'string' && landing !== '' && !Number.isNaN(+strToDate(landing))
  )
}

/** An order carries the landing's date and time, so the clock that is shown comes from there wherever it has one. */
export function landingOf({ flightArrtimeReadyDate: landing, flightArrtimeReadyTime }: FlightInfo): string {
  const clock = /\d\d:\d\d/.exec(landing)?.[0] ?? flightArrtimeReadyTime ?? ''
  return `${dateFormat(landing, 'MM月DD日 dddd')} ${clock}`
}
