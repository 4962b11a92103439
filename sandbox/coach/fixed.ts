import type { CancelFeeRule, CharterBusOrder } from '../../src/common/api/callback'
import type {
  CoachCity,
  ExpressPriceConfig,
  ExpressStation,
  ExpressStop,
  ExpressTrain,
} from '../../src/common/api/coach'
import { type Answers, data, date, done, picture, time } from '../fixed'

const station = (
  stationCode: string,
  cityCode: CoachCity,
  stationName: string,
  getOnAddress: string,
  lat: string,
  lon: string,
): ExpressStation => ({
  stationCode,
  stationName,
  cityCode,
  cityName: cityCode === 'MA00' ? '澳門' : '香港',
  getOnAddress,
  getOffAddress: getOnAddress,
  lat,
  lon,
})

const stations = [
  station('MA01', 'MA00', '外港碼頭', '友誼大馬路外港客運碼頭', '22.194130', '113.563970'),
  station('MA02', 'MA00', '威尼斯人', '路氹金光大道西門', '22.144840', '113.567060'),
  station('HK01', 'HK00', '太子', '九龍太子道西 193 號', '22.325500', '114.173000'),
  station('HK02', 'HK00', '上環', '信德中心地下', '22.289000', '114.157000'),
]

const stop = ({ stationCode, stationName, getOnAddress, lat, lon }: ExpressStation, udTime: string): ExpressStop => ({
  stationCode,
  stationName,
  stationAddress: getOnAddress,
  udTime,
  latitude: lat,
  longitude: lon,
})

const clock = (minutes: number) =>
  `${String(Math.floor(minutes / 60)).padStart(2, '0')}:${String(minutes % 60).padStart(2, '0')}`

/** Every two hours; 75 minutes to the other side, 15 from stop to stop. */
function train(hour: number, query: Record<string, string | undefined>): ExpressTrain {
  const { useDate = date(), fromCityCode = 'MA00', toCityCode = 'HK00', upStationCode, downStationCode } = query
  const stationsOf = (city: string) => stations.filter(({ cityCode }) => cityCode === city)
  const stopsOf = (city: string, start: number) =>
    stationsOf(city).map((place, index) => stop(place, clock(start + 15 * index)))
  const upStations = stopsOf(fromCityCode, hour * 60)
  const downStations = stopsOf(toCityCode, hour * 60 + 90)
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

const bus: CharterBusOrder = {
  status: 205,
  orderType: 6,
  orderId: 6001,
  amount: 1800,
  createTime: time(),
  useTime: time(5),
  useDay: 1,
  address: '澳門國際機場',
  toAddress: '澳門威尼斯人',
  attrName: '28 座旅遊巴士',
  brandName: '豐田',
  merchantName: '濠江旅遊車行',
  merchantId: 1,
  charterBusInfo: {
    lat: '22.154620',
    lon: '113.579540',
    isCallOther: 0,
    passengerName: '乘客',
    passengerAreaCode: '853',
    passengerPhone: '66123456',
  },
  charterBusPackage: { time: 8, kilometres: 80 },
  charterBusCost: { amount: 1800, externalPrice: 1800, externalNightPrice: 0, externalHolidayPrice: 0 },
}

const cancelFees: CancelFeeRule[] = [
  { timeS: 0, timeE: 24, cost: 50 },
  { timeS: 24, timeE: 72, cost: 20 },
]

/** Coaches and chartered buses. */
export const fixed: Answers = {
  'GET /app/express/getStations': data({ stations }),
  'GET /app/express/getTrains': data((query) => ({
    trains: [8, 10, 12, 14, 16, 18, 20].map((hour) => train(hour, query)),
    carType: 1,
  })),
  'GET /app/sysExpressTrains/getTrainsList': data(stations),
  'GET /app/sysOrderExpressPriceConfig/getConfigList': data(prices),
  'POST /app/express/order/submitExpress': data({ orderId: 9101, expressId: 4001 }),

  'GET /app/charterBus/order/:id': data(bus),
  'GET /app/charterBus/merchant/:id': data({ name: bus.merchantName, aptitude: picture('service/charter') }),
  'GET /app/charterBus/getConfigByKey': data(({ searchKey }) => (searchKey === 'serviceRule' ? cancelFees : 30)),
  'POST /app/charterBus/order/calculatedAmount': data({ amount: bus.amount }),
  'POST /app/charterBus/order/submit': data({ charterBusId: bus.orderId }),
  'POST /app/charterBus/order/cancel': done,
}
