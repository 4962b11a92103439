/*
 * Holds the merchant and the buses on offer, finds the bus that a request names and works out the
 * price of a hire.
 */
import dayjs from 'dayjs'
import type { CharterBusOrder, CharterBusRequest } from '../../src/common/api/bus'
import { picture } from '../picture'

export const MERCHANT = { id: 1, name: '濠江旅遊車行', aptitude: picture('bus/licence') }

export const BUSES = [
  {
    productId: 11,
    carId: 101,
    attrName: '28 座旅遊巴士',
    brandName: '海燕',
    package: { time: 8, kilometres: 100 },
    price: 1800,
  },
  {
    productId: 12,
    carId: 102,
    attrName: '45 座旅遊巴士',
    brandName: '金蓮',
    package: { time: 10, kilometres: 120 },
    price: 2600,
  },
]
export type Bus = (typeof BUSES)[number]

const [NIGHT_FEE, WEEKEND_FEE] = [200, 300]

/**
 * Both ids must belong to the same bus: product 11 with car 102 finds nothing. They may come as
 * text or as numbers.
 */
export const busFor = ({ productId, carId }: Partial<CharterBusRequest>) =>
  BUSES.find((bus) => bus.productId === Number(productId) && bus.carId === Number(carId))

/**
 * The price of a hire. A pick-up between ten in the evening and six in the morning costs more, and so does each
 * Saturday and Sunday.
 */
export function costOf(bus: Bus, { useTime, useDay }: CharterBusRequest): CharterBusOrder['charterBusCost'] {
  const start = dayjs(useTime)
  // The weekday of each day of the hire, from 0 for Sunday to 6 for Saturday.
  const days = Array.from({ length: useDay }, (_, day) => start.add(day, 'day').day())
  const externalPrice = bus.price * useDay
  // Charged once per hire, by the hour of the first pick-up, however many days follow.
  const externalNightPrice = start.hour() >= 22 || start.hour() < 6 ? NIGHT_FEE : 0
  const externalHolidayPrice = days.filter((day) => day === 0 || day === 6).length * WEEKEND_FEE
  // The first bus for two days from a Friday at 23:00 costs 3600, plus 200 for the night and 300
  // for the Saturday: 4100.
  const amount = externalPrice + externalNightPrice + externalHolidayPrice
  return { amount, externalPrice, externalNightPrice, externalHolidayPrice }
}
