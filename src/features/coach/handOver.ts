import type { ExpressTrain } from '@/common/api/coach'
import { dateFormat } from '@/common/time/date'
import type { Opened } from '@/shell/address'
import {
  type Booking,
  type ExpressCitySelection,
  HONG_KONG,
  type Journey,
  type Leg,
  MACAO,
  ONE_WAY,
  ROUND_TRIP,
  boardingOf,
  exitOf,
} from './journey'

// Anybody can link to a page with any `data`, so an incomplete record counts as missing.

function read<Shape>(text: string | undefined, isWhole: (data: Shape) => boolean): Shape | undefined {
  try {
    const data = JSON.parse(text ?? '') as Shape
    return isWhole(data) ? data : undefined
  } catch {
    return undefined
  }
}

const isDate = (date?: string) => Boolean(date) && dateFormat(date) === date

const isEnd = ({ cityCode, stationCode }: ExpressCitySelection) =>
  [MACAO, HONG_KONG].includes(cityCode) && typeof stationCode === 'string'

const isLeg = (leg?: Leg) => leg?.length === 2 && leg.every(isEnd) && leg[0].cityCode !== leg[1].cityCode

const hasStations = (leg?: Leg) => isLeg(leg) && leg!.every(({ stationCode }) => stationCode)

const leadsBack = (back: Leg | undefined, out: Leg) => hasStations(back) && back![0].cityCode === out[1].cityCode

/** The trip has a fare and a time, and stops where the passenger gets on and off. */
export const isBookable = (trip?: ExpressTrain) =>
  Boolean(trip?.bookingCode && trip.salePriceMOP > 0 && boardingOf(trip)?.udTime && exitOf(trip))

export const readLeg = (text?: string) => read<Leg>(text, isLeg)

const withoutNames = (leg: Leg) => leg.map((end) => ({ ...end, stationName: '' })) as Leg

/** Reads the journey of a page. A link names its stations by their codes alone: their names could be any sentence. */
export function readJourney({ query, isFromOutside }: Opened): Journey | undefined {
  const journey = read<Journey>(query.data, ({ orderType, citys, startTime, returnCitys, returnTime }) => {
    const hasWayBack = orderType === ROUND_TRIP && leadsBack(returnCitys, citys) && isDate(returnTime)
    return hasStations(citys) && isDate(startTime) && (orderType === ONE_WAY || hasWayBack)
  })
  if (!journey || !isFromOutside) return journey
  const { citys, returnCitys } = journey
  return { ...journey, citys: withoutNames(citys), returnCitys: returnCitys && withoutNames(returnCitys) }
}

export const readBooking = (text?: string) =>
  read<Booking>(text, ({ orderType, citys, goData, useDate, returnCitys, returnData }) => {
    const hasWayBack =
      orderType === ROUND_TRIP &&
      leadsBack(returnCitys, citys) &&
      isBookable(returnData) &&
      returnData!.useDate >= useDate
    return hasStations(citys) && isBookable(goData) && isDate(useDate) && (orderType === ONE_WAY || hasWayBack)
  })
