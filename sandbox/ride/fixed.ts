/*
 * Supplies answers that depend on no ride: two flights to search, empty lists of booked-out times,
 * and a notice about accessible taxis in three languages. The fixed table maps each method and
 * path to its answer.
 */
import type { BarrierFreeCarConfig } from '../../src/common/api/notice'
import type { FlightInfo } from '../../src/common/api/taxi'
import { type Answers, data, date } from '../fixed'

const flight = (
  flightNo: string,
  flightCompany: string,
  from: [city: string, airport: string],
  departure: string,
  arrival: string,
): FlightInfo => ({
  flightNo,
  flightCompany,
  flightDep: from[0],
  flightDepAirport: from[1],
  flightPlanDate: date(),
  flightPlanTime: departure,
  flightArr: '澳門',
  flightArrAirport: '澳門國際機場',
  flightArrtimeReadyDate: `${date()} ${arrival}:00`,
  flightArrtimeReadyTime: arrival,
})
const flights = [
  flight('NX117', '澳門航空', ['上海', '浦東機場'], '18:20', '21:05'),
  flight('NX201', '澳門航空', ['台北', '桃園機場'], '19:40', '21:35'),
]

/**
 * The markup is sent percent-encoded, so <p> arrives as %3Cp%3E and the reader has to decode it
 * before showing it.
 */
const careful = (text: string) => encodeURIComponent(`<p>${text}</p>`)
const barrierFree: BarrierFreeCarConfig = {
  zhHantContent: careful('無障礙的士供行動不便的乘客優先使用。'),
  zhHansContent: careful('无障碍的士供行动不便的乘客优先使用。'),
  enContent: careful('Accessible taxis are for passengers with reduced mobility first.'),
  remindFlag: 1,
}

/**
 * Flights match by their whole number in any case: nx117 finds NX117, while NX1 or no search at
 * all gives an empty list.
 */
export const fixed: Answers = {
  'GET /app/livery/queryFlightInfo': data(({ search }) =>
    flights.filter(({ flightNo }) => flightNo === search?.toUpperCase()),
  ),
  'GET /app/livery/queryFullyBooked': data({ hours: { hour: [] }, minutes: { minute: [] } }),
  'GET /app/livery/queryAlternate': data({ minutes: { minute: [] } }),

  'GET /app/sysBarrierFreeCarConfig/getInfo': data(barrierFree),
}
