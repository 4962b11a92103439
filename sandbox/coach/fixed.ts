/*
 * Holds coach answers that keep no state: the same query gives the same trains, and placing an
 * order changes nothing. The trains are computed from the query and the shared station list, while
 * the reductions and the order's ids are constants.
 */
import type {
  CoachCity,
  ExpressPriceConfig,
  ExpressStation,
  ExpressStop,
  ExpressTrain,
} from '../../src/common/api/coach'
import { type Answers, data, date } from '../fixed'
import { stations } from './stations'

const stop = ({ stationCode, stationName, getOnAddress, lat, lon }: ExpressStation, udTime: string): ExpressStop => ({
  stationCode,
  stationName,
  stationAddress: getOnAddress,
  udTime,
  latitude: lat,
  longitude: lon,
})

/**
 * Hours aren't wrapped at 24. The latest time needed is 22:00, at the third stop after the 20
 * o'clock train's crossing: 1200 + 90 + 30 = 1320 minutes.
 */
const clock = (minutes: number) =>
  `${String(Math.floor(minutes / 60)).padStart(2, '0')}:${String(minutes % 60).padStart(2, '0')}`

/** Every two hours; 75 minutes to the other side, 15 from stop to stop. */
function train(hour: number, query: Record<string, string | undefined>): ExpressTrain {
  const { useDate = date(), fromCityCode = 'MA00', toCityCode = 'HK00', upStationCode, downStationCode } = query
  const stationsOf = (city: string) => stations.filter(({ cityCode }) => cityCode === city)
  const stopsOf = (city: string, start: number) =>
    stationsOf(city).map((place, index) => stop(place, clock(start + 15 * index)))
  const upStations = stopsOf(fromCityCode, hour * 60)
  // Counted from the first departure, so the train of 8 o'clock reaches the other side's first
  // stop at 09:30.
  const downStations = stopsOf(toCityCode, hour * 60 + 90)
  // The code joins direction and hour: 8 o'clock from MA00 is Z108, from any other city Z208.
  // Without chosen stations the first stop of either side counts.
  return {
    trainCode: `Z${fromCityCode === 'MA00' ? 1 : 2}${String(hour).padStart(2, '0')}`,
    bookingCode: `${useDate}-${fromCityCode}-${hour}`,
    useDate,
    fromCityCode: fromCityCode as CoachCity,
    toCityCode: toCityCode as CoachCity,
    upStationCode: upStationCode || upStations[0]!.stationCode,
    downStationCode: downStationCode || downStations[0]!.stationCode,
    upStations,
    downStations,
    salePriceMOP: 160,
    salePriceChildMOP: 110,
    salePriceElderMOP: 110,
    salePriceBabyMOP: 50,
    validNumber: 24,
  }
}

const prices: ExpressPriceConfig[] = [
  { orderType: 4, man: 0, children: 0, oldPeople: 0, baby: 0 },
  { orderType: 5, man: 20, children: 10, oldPeople: 10, baby: 0 },
]

export const fixed: Answers = {
  'GET /app/express/getTrains': data((query) => ({
    trains: [8, 10, 12, 14, 16, 18, 20].map((hour) => train(hour, query)),
    carType: 1,
  })),
  'GET /app/sysOrderExpressPriceConfig/getConfigList': data(prices),
  'POST /app/express/order/submitExpress': data({ orderId: 9101, expressId: 4001 }),
}
