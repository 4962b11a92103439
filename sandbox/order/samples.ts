import { DAY, HOUR, MINUTE, timeText } from '../clock'
import { type Trip, addWayBack, placeSampleTrip } from '../coach/orders'
import { DEAL } from '../deal/catalogue'
import { dealOrders } from '../deal/orders'
import { placeSamplePurchase } from '../deal/orderSamples'
import { placeSampleGoods } from '../goods/orders'
import { placeAfterSales } from '../mall/afterSaleSamples'
import { placeParcels } from '../mall/orderSamples'
import type { Customer } from '../passengers'
import { picture } from '../picture'
import { type Sample, sampleRide } from '../ride/samples'
import { type Order, toCents } from './book'
import { type State, bringInto } from './states'

type Place = [name: string, lat: string, lon: string]
const PLACES: Place[] = [
  ['議事亭前地', '22.190570', '113.544810'],
  ['關閘廣場', '22.211640', '113.554390'],
  ['官也街', '22.154060', '113.556660'],
  ['澳門旅遊塔', '22.176680', '113.542020'],
  ['氹仔客運碼頭', '22.159920', '113.584430'],
  ['大三巴牌坊', '22.194670', '113.546010'],
  ['珠澳跨境工業區', '22.208670', '113.543620'],
]

function rideBetweenPlaces(passenger: Customer, index: number, sample: Sample) {
  const [address, lat, lon] = PLACES[index % PLACES.length]!
  const [toAddress, toLat, toLon] = PLACES[(index + 3) % PLACES.length]!
  sampleRide(passenger, { ...sample, request: { address, lat, lon, toAddress, toLat, toLon, ...sample.request } })
}

const RATED = { starLevel: 1, evaluationLabel: '服務周到', desc: '' }
const FOR_OTHERS = { isCallOther: 1, passengerName: '媽媽', passengerPhone: '66123456' }

const NEWEST_RIDES: Sample[] = [
  { stage: 'coming', age: 2 * MINUTE },
  { stage: 'linedUp', age: 10 * MINUTE, request: { infoParam: FOR_OTHERS } },
  { stage: 'unpaid', age: HOUR },
  { stage: 'paid' },
  {
    stage: 'paid',
    evaluation: RATED,
    request: { orderType: 3, address: '澳門國際機場', lat: '22.153900', lon: '113.580000' },
  },
  { stage: 'cancelled', remark: '行程有變', request: { isOpenGetOffAddress: 0 } },
  { stage: 'failed' },
  { stage: 'closed' },
  { stage: 'closed', request: { orderType: 1 } },
  { stage: 'noReply' },
]

const pastRide = (index: number): Sample =>
  index % 5 === 4
    ? { stage: 'cancelled', remark: '行程有變' }
    : { stage: 'paid', evaluation: index % 2 ? RATED : undefined }

export function placeRides(passenger: Customer) {
  for (let index = 0; index < 25; index++)
    rideBetweenPlaces(passenger, index, { age: index * 17 * HOUR, ...(NEWEST_RIDES[index] ?? pastRide(index)) })
}

/** Gives the passenger rides from before there was an app. */
export function placeHistory(passenger: Customer) {
  passenger.type = 2
  for (let index = 0; index < 20; index++)
    rideBetweenPlaces(passenger, index, { ...pastRide(index), age: 400 * DAY + index * 101 * HOUR, isHistory: true })
}

/** Places an order in each state, each one older than the one before. */
function inEveryState<Detail extends { later?: unknown }>(
  states: State<Detail>[],
  place: (index: number) => Order<Detail>,
  vary: (order: Order<Detail>, index: number) => void = () => {},
) {
  for (const [index, state] of states.entries()) {
    const order = place(index)
    order.createdAt -= index * 29 * HOUR
    vary(order, index)
    bringInto(order, state)
  }
}

function varyTrip(order: Order<Trip>, index: number) {
  const { detail, createdAt } = order
  const day = (days: number) => timeText(createdAt + days * DAY, 'YYYY-MM-DD')
  detail.expressInfoList[0]!.useDate = day(index < 3 ? 4 : 1)
  if (index % 2 === 1) addWayBack(order, day(index < 3 ? 6 : 3))
}

const DEALS = [DEAL.dailyLimit, DEAL.bookedLater, DEAL.confirmed, DEAL.reservation, 107, 112, 121]

export function placeOtherOrders(passenger: Customer) {
  inEveryState(['unpaid', 'paid', 'paid', 11, 30, 'closed', 40], () => placeSampleTrip(passenger), varyTrip)

  inEveryState(['unpaid', 'paid', 9, 20, 30, 40, 50, 60, 70, 80, 'closed'], (index) =>
    placeSamplePurchase(passenger, DEALS[index % DEALS.length], 1 + (index % 2)),
  )
  // In a sample the merchant waits for the steering page.
  for (const { detail } of dealOrders.of(passenger)) detail.confirmsAt = undefined

  inEveryState(
    ['unpaid', 'paid', 'DELIVERED', 'RECEIVED', 'COMPLETED', 'closed'],
    () => placeSampleGoods(passenger),
    (order, index) => {
      if (index % 2 === 0) return
      order.detail.goodsList.push({ title: '相片禮盒', skuCover: picture('deal/gift'), quantity: '2', price: 49.9 })
      order.amount = toCents(order.amount + 2 * 49.9)
    },
  )

  placeParcels(passenger)
  placeAfterSales(passenger)
}
