import type { CoachCity, ExpressTrain } from '../src/common/api/coach'
import type { Booking, Leg } from '../src/features/coach/journey'

const end = (cityCode: CoachCity, cityName: string, stationCode: string) => ({
  cityCode,
  cityName,
  stationCode,
  stationName: `${stationCode} & co #1`,
})

export const legOut: Leg = [end('MA00', '澳門', 'MA02'), end('HK00', '香港', 'HK01')]
export const legBack: Leg = [end('HK00', '香港', 'HK02'), end('MA00', '澳門', 'MA01')]

const stopsOf = (city: string) =>
  [1, 2].map((place) => ({
    stationCode: `${city.slice(0, 2)}0${place}`,
    stationName: `${city} stop ${place}`,
    stationAddress: `${place} Long Street`,
    udTime: `09:${place * 15}`,
    latitude: 22 + place,
    longitude: 113 + place,
  }))

export const sampleTrip = ([from, to]: Leg, fields: Partial<ExpressTrain> = {}): ExpressTrain => ({
  trainCode: `Z-${from.cityCode}`,
  bookingCode: `B-${from.cityCode}`,
  useDate: '2027-03-15',
  fromCityCode: from.cityCode,
  toCityCode: to.cityCode,
  upStationCode: from.stationCode,
  downStationCode: to.stationCode,
  upStations: stopsOf(from.cityCode),
  downStations: stopsOf(to.cityCode),
  salePriceMOP: 160,
  salePriceChildMOP: 120,
  salePriceElderMOP: 115.1,
  salePriceBabyMOP: 50,
  validNumber: 9,
  ...fields,
})

export const oneWay: Booking = {
  orderType: 4,
  citys: legOut,
  goData: sampleTrip(legOut),
  useDate: '2027-03-15',
  carType: 2,
}

export const roundTrip: Booking = {
  ...oneWay,
  orderType: 5,
  returnCitys: legBack,
  returnData: sampleTrip(legBack, { salePriceMOP: 150, useDate: '2027-03-17' }),
}
