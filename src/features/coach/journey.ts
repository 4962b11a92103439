import type { Value } from '@/common/api/call'
import type { CoachCity, ExpressLeg, ExpressStation, ExpressStop, ExpressTrain, TripQuery } from '@/common/api/coach'
import { t } from '@/locale'

export const MACAO = 'MA00'
export const HONG_KONG = 'HK00'
export const ONE_WAY = 4
export const ROUND_TRIP = 5

export type OrderType = typeof ONE_WAY | typeof ROUND_TRIP
export type Way = 'go' | 'return'

/** One end of a leg. */
export type ExpressCitySelection = { cityCode: CoachCity; cityName: string; stationCode: string; stationName: string }
export type Leg = [from: ExpressCitySelection, to: ExpressCitySelection]

/** The journey that the coach home hands to the choice of trips. Dates are "YYYY-MM-DD". */
export type Journey = { orderType: OrderType; citys: Leg; startTime: string; returnCitys?: Leg; returnTime?: string }

/** The booking that the choice of trips hands to the passenger form. */
export type Booking = {
  orderType: OrderType
  citys: Leg
  goData: ExpressTrain
  useDate: string
  carType: Value
  returnCitys?: Leg
  returnData?: ExpressTrain
}

/** A leg as a card shows it, before and after it is ordered. */
export type ShownLeg = Omit<ExpressLeg, 'upStationCode' | 'downStationCode'>

export const cityNameOf = (cityCode: string) => t(cityCode === MACAO ? 'common.Macao' : 'common.HongKong')

/** Names the cities in the passenger's language, whatever names the leg came with. */
export const withCityNames = (leg: Leg) => leg.map((end) => ({ ...end, cityName: cityNameOf(end.cityCode) })) as Leg

export const reversed = ([from, to]: Leg): Leg => [to, from]

export const atStation = (
  end: ExpressCitySelection,
  { stationCode, stationName }: Pick<ExpressStation, 'stationCode' | 'stationName'>,
): ExpressCitySelection => ({ ...end, stationCode, stationName })

export const stationsIn = (stations: ExpressStation[] | null | undefined, city: CoachCity) =>
  (stations ?? []).filter(({ cityCode }) => cityCode === city)

const stopAt = (stops: ExpressStop[] | null | undefined, code: string) =>
  stops?.find(({ stationCode }) => stationCode === code)
export const boardingOf = (trip: ExpressTrain) => stopAt(trip.upStations, trip.upStationCode)
export const exitOf = (trip: ExpressTrain) => stopAt(trip.downStations, trip.downStationCode)

export const tripQueryOf = ([from, to]: Leg, useDate: string): TripQuery => ({
  useDate,
  fromCityCode: from.cityCode,
  toCityCode: to.cityCode,
  upStationCode: from.stationCode,
  downStationCode: to.stationCode,
})
