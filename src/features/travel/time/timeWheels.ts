import { queryAlternate, queryFullyBooked } from '@/common/api/taxi'
import { alert } from '@/common/showing/toast'
import { t } from '@/locale'
import { type BookingWindow, type Day, type Minute, type Slots, checkTime } from './bookingTimes'

// Shared by the two pickers of a booking time.

/**
 * A row of the linked wheels. The row of a day or an hour holds the `rows` of the next wheel, and the row of a minute
 * its `time`.
 */
export type TimeRow = { text: string; rows?: TimeRow[]; time?: Minute }

/** The fully booked times. Fails if either of the two calls fails. */
export async function getPickerTime(searchType: number): Promise<Slots> {
  const [full, alternates] = await Promise.all([queryFullyBooked({ searchType }), queryAlternate({ searchType })])
  return { full: full.code === 200 ? full.data : null, alternates: alternates.code === 200 ? alternates.data : null }
}

function marked(digits: string, { isFull, alternates }: Pick<Minute, 'isFull' | 'alternates'>): string {
  if (!isFull) return digits
  const waitingList = alternates === undefined ? '' : `(${t('travel.confirmCar_reservation.alternate')}${alternates})`
  return digits + t('travel.confirmCar_flight.full') + waitingList
}

export function timeRows(days: Day[], dayText: (dates: string) => string): TimeRow[] {
  return days.map(({ dates, hours }) => ({
    text: dayText(dates),
    rows: hours.map((hour) => ({
      text: marked(hour.hour, hour),
      rows: hour.minutes.map((time) => ({ text: marked(time.minute, time), time })),
    })),
  }))
}

const firstTimeOf = ({ time, rows }: TimeRow): string => time?.useTime ?? firstTimeOf(rows![0]!)

/**
 * Whether a row begins at a time or earlier. The last such row of each wheel contains the time. The place of that row
 * doesn't keep, since the first rows go away as time passes.
 */
export const beginsBy = (row: TimeRow, useTime: string) => firstTimeOf(row) <= useTime

/** The time at which the wheels stand, if it can be booked. Otherwise the passenger is told the reason. */
export function acceptedTime(chosen: TimeRow[], limits: BookingWindow): string | undefined {
  const time = chosen.at(-1)?.time
  const refusal = time && checkTime(time, limits)
  if (!refusal) return time?.useTime
  const reason = t(`travel.confirmCar_momentCar.tip.${refusal.reason}`)
  alert(refusal.limit ? `${reason}:${refusal.limit}` : reason)
}
