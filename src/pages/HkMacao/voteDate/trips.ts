import type { ExpressTrain } from '@/common/api/coach'
import { isBookable } from '@/features/coach/handOver'
import { boardingOf } from '@/features/coach/journey'

/** Minutes between the departures out and back. If a return on the same day comes sooner, it may be a mistake. */
const USUAL_STAY = 180

/** The trips that can be booked, each with the place and time of boarding and the place where it ends. */
export const offersOf = (trains: ExpressTrain[]) =>
  trains.filter(isBookable).map((trip) => {
    const { udTime, stationAddress, latitude, longitude } = boardingOf(trip)!
    const end = trip.downStations.at(-1)!
    const boarding = { upStationTime: udTime, upStationAddress: stationAddress, latitude, longitude }
    return { ...trip, ...boarding, latitudes: end.latitude, longitudes: end.longitude }
  })

export type Offer = ReturnType<typeof offersOf>[number]

type Boarding = { date: string; time: string }

function minutesOf(time: string): number {
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  return hours * 60 + minutes
}

export const isShortStay = (out: Boarding, back: Boarding) =>
  out.date === back.date && minutesOf(back.time) - minutesOf(out.time) < USUAL_STAY
