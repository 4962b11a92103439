import type {
  ExpressInfoParam,
  ExpressOrderSubmit,
  ExpressPassengerParam,
  ExpressPriceConfig,
  ExpressTrain,
} from '@/common/api/coach'
import { clickPhoneNumber } from '@/common/phone/otherApps'
import { accAdd, accMul, accSub } from '@/common/text/number'
import { type Booking, type Leg, ONE_WAY, boardingOf, exitOf } from '@/features/coach/journey'

export type Contact = Pick<ExpressOrderSubmit, 'phoneAreaCode' | 'phone'>

/** Adult, child, elder and baby: the types 1 to 4. */
const TYPES = [
  { fare: 'salePriceMOP', reduction: 'man' },
  { fare: 'salePriceChildMOP', reduction: 'children' },
  { fare: 'salePriceElderMOP', reduction: 'oldPeople' },
  { fare: 'salePriceBabyMOP', reduction: 'baby' },
] as const

const sum = (amounts: number[]) => amounts.reduce((total, amount) => accAdd(total, amount), 0)

/** One row for each type. A return journey costs both fares, less a single discount. */
export function passengersOf(
  booking: Booking,
  prices: ExpressPriceConfig[],
  counts: number[],
): ExpressPassengerParam[] {
  const trips = booking.orderType === ONE_WAY ? [booking.goData] : [booking.goData, booking.returnData!]
  const reductions = prices.find(({ orderType }) => Number(orderType) === booking.orderType)
  return TYPES.map(({ fare, reduction }, index) => {
    const originalPrice = sum(trips.map((trip) => trip[fare] ?? 0))
    const discountAmount = Number(reductions?.[reduction] ?? 0)
    const price = accSub(originalPrice, discountAmount)
    return { type: index + 1, num: counts[index]!, priceType: 1, originalPrice, price, discountAmount }
  })
}

export function totalsOf(rows: ExpressPassengerParam[]) {
  const orderAmount = sum(rows.filter(({ num }) => num > 0).map(({ num, price }) => accMul(num, price)))
  const discountAmount = sum(rows.map(({ num, discountAmount }) => accMul(num, discountAmount)))
  return { totalAmount: accAdd(orderAmount, discountAmount), discountAmount, orderAmount }
}

/** Whether all fares are known. Otherwise the discount of a missing fare would be taken off the others. */
export const arePriced = (rows: ExpressPassengerParam[]) => rows.every(({ num, price }) => num === 0 || price >= 0)

/** The greatest value of each count while the others stay. */
export const maximaOf = (counts: number[], limit: number) =>
  counts.map((count) => Math.max(0, count + limit - sum(counts)))

export function legsOf(booking: Booking): ExpressInfoParam[] {
  const { orderType, citys, goData, useDate, carType, returnCitys, returnData } = booking

  function legOf(type: 1 | 2 | 3, [from, to]: Leg, trip: ExpressTrain, date: string): ExpressInfoParam {
    const [up, down] = [boardingOf(trip)!, exitOf(trip)!]
    return {
      type,
      bookingCode: trip.bookingCode,
      fromCityCode: from.cityCode,
      fromCityName: from.cityName,
      toCityCode: to.cityCode,
      toCityName: to.cityName,
      upStationCode: up.stationCode,
      upStationName: up.stationName,
      upStationAddress: up.stationAddress,
      upStationLat: up.latitude,
      upStationLon: up.longitude,
      downStationCode: down.stationCode,
      downStationName: down.stationName,
      downStationAddress: down.stationAddress,
      downStationLat: down.latitude,
      downStationLon: down.longitude,
      carType,
      trainCode: trip.trainCode,
      useDate: date,
      upTime: up.udTime,
    }
  }

  if (orderType === ONE_WAY) return [legOf(1, citys, goData, useDate)]
  return [legOf(2, citys, goData, useDate), legOf(3, returnCitys!, returnData!, returnData!.useDate)]
}

export const orderOf = (booking: Booking, rows: ExpressPassengerParam[], contact: Contact): ExpressOrderSubmit => ({
  phoneAreaCode: contact.phoneAreaCode,
  phone: contact.phone,
  orderType: booking.orderType,
  passengerParams: rows.filter(({ num }) => num > 0),
  infoParams: legsOf(booking),
  ...totalsOf(rows),
})

/** The key of the text about the first fault in the form. */
export function refusalOf(counts: number[], { phone, phoneAreaCode }: Contact, isAgreed: boolean): string | undefined {
  if (sum(counts) === 0) return 'HkMacao.submitOrder.tips.addPassengers'
  const { status, msg } = clickPhoneNumber(phone, phoneAreaCode, true)
  if (!status) return msg
  if (!isAgreed) return 'HkMacao.submitOrder.tips.pleaseAgreeHKMOExpress'
}
