import { type ExpressTrain, getTrains } from '@/common/api/coach'
import { isBookable } from '@/features/coach/handOver'
import { type Booking, type Leg, ONE_WAY, tripQueryOf, withCityNames } from '@/features/coach/journey'

async function findTrip(leg: Leg, date: string, { bookingCode }: ExpressTrain) {
  const { data } = await getTrains(tripQueryOf(leg, date))
  const trip = data?.trains?.find((trip) => trip.bookingCode === bookingCode)
  return trip && isBookable(trip) && trip.validNumber > 0 ? { trip, carType: data.carType ?? '' } : undefined
}

/**
 * The booking with the back end's own trips. A link may name any time, stop or fare, so only the day, the stations and
 * the trip's code are taken from it. Gives nothing if such a trip isn't on sale.
 */
export async function asOnSale(booking: Booking): Promise<Booking | undefined> {
  const { orderType, citys, useDate, goData, returnCitys, returnData } = booking
  const [out, back] = await Promise.all([
    findTrip(citys, useDate, goData),
    orderType === ONE_WAY ? undefined : findTrip(returnCitys!, returnData!.useDate, returnData!),
  ])
  if (!out) return
  const oneWay = { orderType, citys: withCityNames(citys), useDate, goData: out.trip, carType: out.carType }
  if (orderType === ONE_WAY) return oneWay
  return back && { ...oneWay, returnCitys: withCityNames(returnCitys!), returnData: back.trip }
}
