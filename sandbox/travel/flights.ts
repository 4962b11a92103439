import dayjs from 'dayjs'
import type { FlightInfo } from '../../src/common/api/taxi'
import type { Calls } from '../business'
import { lacking, ok, refuseLacking } from '../reply'

/** The two signs of an airline, at least one of them a letter, and up to four digits. */
const FLIGHT_NUMBER = /^([A-Z][A-Z\d]|\d[A-Z])(\d{1,4})$/

const ORIGINS = [
  { city: '上海', airport: '浦東國際機場', minutes: 165 },
  { city: '台北', airport: '桃園國際機場', minutes: 115 },
  { city: '北京', airport: '首都國際機場', minutes: 215 },
  { city: '曼谷', airport: '素萬那普機場', minutes: 170 },
  { city: '首爾', airport: '仁川國際機場', minutes: 230 },
]
/** The hours between which every flight number lands twice a day. */
const LANDINGS = [13, 23]

/** The flights of a number. They are the same on every day. */
function flightsOf(search: string, day: string): FlightInfo[] {
  const [flightNo, airline, digits] = FLIGHT_NUMBER.exec(search.replaceAll(' ', '').toUpperCase()) ?? []
  if (!flightNo || !dayjs(day).isValid()) return []
  const origin = ORIGINS[Number(digits) % ORIGINS.length]!
  return LANDINGS.map((hour) => {
    const landing = dayjs(day)
      .hour(hour)
      .minute((Number(digits) % 12) * 5)
    return {
      flightNo,
      flightCompany: `${airline}航空`,
      flightDep: origin.city,
      flightDepAirport: origin.airport,
      flightPlanDate: day,
      flightPlanTime: landing.subtract(origin.minutes, 'minute').format('HH:mm'),
      flightArr: '澳門',
      flightArrAirport: '澳門國際機場',
      flightArrtimeReadyDate: landing.format('YYYY-MM-DD HH:mm:00'),
      flightArrtimeReadyTime: landing.format('HH:mm'),
    }
  })
}

export const flightCalls: Calls = (api) => {
  api.get('/prod-api/app/livery/queryFlightInfo', (context) => {
    const query = context.req.query()
    const missing = lacking(query, ['search', 'searchDate'])
    return missing ? refuseLacking(context, missing) : ok(context, flightsOf(query.search!, query.searchDate!))
  })
}
