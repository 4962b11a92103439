/*
 * Works out which coaches can be booked for a day and a pair of cities. tripsOf checks the
 * question, turns the fixed runs into trips with stops, fares and free seats, and drops those that
 * have left. Nothing is stored: the clock, the offer switch and the orders are read each time, so
 * booking can call tripsOf again and notice what has changed since the passenger looked.
 */
import dayjs from 'dayjs'
import type { CoachCity, ExpressPriceConfig, ExpressTrain, TripQuery } from '../../src/common/api/coach'
import { type Calls, defineSwitch } from '../business'
import { now, timeText } from '../clock'
import { lacking, ok, refuse, refuseLacking } from '../reply'
import { seatsTaken } from './orders'
import { stations } from './stations'

/**
 * Sent with the trips and expected back in each leg of an order; tripFor finds no trip if it
 * differs.
 */
export const CAR_TYPE = 1

/**
 * Today is day 0, so the last day on sale is 29 days ahead.
 */
const DAYS_ON_SALE = 30
/** No coach runs on the day that is so many days from today. */
const DAY_OFF = 6
/** Minutes between two stops, and for the border crossing. */
const [BETWEEN_STOPS, CROSSING] = [15, 120]

/** The fares of adult, child, elder and baby, in MOP. */
const DAY_FARES = [160, 120, 120, 50] as const
/**
 * Fares with fractions are why amounts are summed in cents when an order is checked.
 */
const NIGHT_FARES = [172.5, 115.1, 115.1, 50] as const

/** The time at the first stop, and the seats that other sellers have left. */
type Run = [trainCode: string, time: string, seats: number]

/**
 * Times need two digits for the hour, since they are compared as text. A run with 0 seats is
 * listed but can't be booked.
 */
const RUNS: Record<CoachCity, Run[]> = {
  MA00: [
    ['Z108', '08:00', 24],
    ['Z109', '09:45', 31],
    ['Z111', '11:00', 0],
    ['Z113', '13:00', 3],
    ['Z115', '15:30', 42],
    ['Z118', '18:00', 18],
    ['Z120', '20:30', 36],
    ['Z123', '23:15', 45],
  ],
  HK00: [
    ['Z208', '08:30', 27],
    ['Z210', '10:30', 0],
    ['Z211', '12:40', 16],
    ['Z212', '12:45', 38],
    ['Z213', '13:10', 22],
    ['Z218', '18:00', 9],
    ['Z220', '20:30', 33],
    ['Z223', '23:15', 45],
  ],
}

/**
 * Amounts off for one person and the whole order, not for each leg. The order types are text here,
 * so comparisons go through Number.
 */
export const reductions: ExpressPriceConfig[] = [
  { orderType: '4', man: 10, children: 5, oldPeople: 5, baby: 0 },
  { orderType: '5', man: 30, children: 15, oldPeople: 15, baby: 0 },
]

export const reductionSwitch = defineSwitch<() => ExpressPriceConfig[] | null>('coach.reductions', 'Coach reductions', {
  'as usual': () => reductions,
  // The price list's reply then carries null, and booking counts no reduction.
  none: () => null,
})

/**
 * Since trips are built anew, a switch between looking and ordering shows: dearer fares no longer
 * match the order's amounts, and sold out leaves 0 seats.
 */
export const offerSwitch = defineSwitch('coach.offer', 'Coach tickets', {
  'as printed': { dearer: 0, isSoldOut: false },
  'MOP 10 dearer': { dearer: 10, isSoldOut: false },
  'sold out': { dearer: 0, isSoldOut: true },
})

function stopsIn(city: string, first: dayjs.Dayjs) {
  return stations
    .filter(({ cityCode }) => cityCode === city)
    .map(({ stationCode, stationName, getOnAddress, lat, lon }, place) => ({
      stationCode,
      stationName,
      stationAddress: getOnAddress,
      udTime: first.add(place * BETWEEN_STOPS, 'minute').format('HH:mm'),
      latitude: lat,
      longitude: lon,
    }))
}

function tripOf([trainCode, time, seats]: Run, query: TripQuery): ExpressTrain {
  const start = dayjs(`${query.useDate} ${time}`)
  const upStations = stopsIn(query.fromCityCode, start)
  // The crossing counts from the first stop. Z123 starts at 23:15 and arrives at 01:15; the stop
  // shows just the hour and minute, not the next day.
  const downStations = stopsIn(query.toCityCode, start.add(CROSSING, 'minute'))
  const { dearer, isSoldOut } = offerSwitch.value()
  // The time at the first stop decides, wherever the passenger boards: 18:00 has day fares, 20:30
  // night fares. The surcharge applies to babies too, so 50 becomes 60.
  const [adult, child, elder, baby] = (time < '20:00' ? DAY_FARES : NIGHT_FARES).map((fare) => fare + dearer)
  return {
    trainCode,
    bookingCode: `${start.format('YYYYMMDD')}${trainCode}`,
    useDate: query.useDate,
    fromCityCode: query.fromCityCode as CoachCity,
    toCityCode: query.toCityCode as CoachCity,
    upStationCode: query.upStationCode || upStations[0]!.stationCode,
    downStationCode: query.downStationCode || downStations[0]!.stationCode,
    upStations,
    downStations,
    salePriceMOP: adult!,
    salePriceChildMOP: child!,
    salePriceElderMOP: elder!,
    salePriceBabyMOP: baby!,
    validNumber: isSoldOut ? 0 : Math.max(0, seats - seatsTaken(trainCode, query.useDate)),
  }
}

/**
 * The boarding station must be among the stops. tripsOf makes sure of it before it builds a trip,
 * and tripOf fills in the first stop if none was asked for.
 */
export const boardingTime = ({ upStations, upStationCode }: ExpressTrain) =>
  upStations.find(({ stationCode }) => stationCode === upStationCode)!.udTime

/** Whether a station lies in a city. The timetable may be asked for without stations. */
const isIn = (city: string, code?: string) =>
  stations.some(({ cityCode, stationCode }) => cityCode === city && (!code || stationCode === code))

/** The trips that haven't left yet, or the reason why there is no answer. */
export function tripsOf(query: TripQuery): ExpressTrain[] | string {
  const { useDate, fromCityCode, toCityCode, upStationCode, downStationCode } = query
  if (fromCityCode === toCityCode || !isIn(fromCityCode, upStationCode) || !isIn(toCityCode, downStationCode))
    return '上下車點有誤'
  // Both sides are midnights, so the difference is in whole days.
  const ahead = dayjs(useDate).diff(timeText(now(), 'YYYY-MM-DD'), 'day')
  // Written as a negation so that a date that can't be read, which gives NaN, is refused as well.
  if (!(ahead >= 0 && ahead < DAYS_ON_SALE)) return '該日期不在售票期內'
  // An empty list is a valid answer and not a refusal; an order for this day finds no trip.
  if (ahead === DAY_OFF) return []
  // The boarding time decides, not the start: at 13:05 Z113 is gone from MA01 but still offered
  // from MA02 at 13:15. The text comparison needs `useDate` as YYYY-MM-DD. At 13:00:00 sharp the
  // trip of 13:00 is gone, because the shorter text sorts first.
  return RUNS[fromCityCode as CoachCity]
    .map((run) => tripOf(run, query))
    .filter((trip) => `${useDate} ${boardingTime(trip)}` > timeText())
}

export const tripCalls: Calls = (api) => {
  api.get('/prod-api/app/express/getTrains', (context) => {
    const query = context.req.query() as TripQuery
    const lack = lacking(query, ['useDate', 'fromCityCode', 'toCityCode'])
    if (lack) return refuseLacking(context, lack)
    const trains = tripsOf(query)
    return typeof trains === 'string' ? refuse(context, trains) : ok(context, { trains, carType: CAR_TYPE })
  })
  api.get('/prod-api/app/sysOrderExpressPriceConfig/getConfigList', (context) => ok(context, reductionSwitch.value()()))
}
