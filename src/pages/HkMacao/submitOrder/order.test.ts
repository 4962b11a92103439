import { expect, it } from 'vitest'
import { oneWay, roundTrip } from '../../../../tests/sample-coach'
import { type Day, verdictOf } from './age'
import { arePriced, maximaOf, orderOf, passengersOf, refusalOf } from './order'

const contact = { phoneAreaCode: '00853', phone: '66881234' }
const prices = [
  { orderType: '4', man: 10, children: 5, oldPeople: 0, baby: 0 },
  { orderType: 5, man: 20, children: 0, oldPeople: 0.3, baby: 0 },
  { orderType: 4, man: 99, children: 99, oldPeople: 99, baby: 99 },
]

it.each([
  ['two adults and a child', oneWay, prices, [2, 1, 0, 0], [415, 25, 440]],
  ['three at 115.1', oneWay, prices, [0, 0, 3, 0], [345.3, 0, 345.3]],
  ['a return, reduced once', roundTrip, prices, [1, 0, 0, 0], [290, 20, 310]],
  ['a return with decimals', roundTrip, prices, [0, 0, 3, 1], [789.7, 0.9, 790.6]],
  ['no row of reductions', oneWay, prices.slice(1, 2), [2, 0, 0, 0], [320, 0, 320]],
])('sums %s', (_, booking, rows, counts, [orderAmount, discountAmount, totalAmount]) => {
  const order = orderOf(booking, passengersOf(booking, rows, counts), contact)
  expect(order).toMatchObject({ orderAmount, discountAmount, totalAmount })
})

it.each([
  [null, 0, true],
  [null, 1, false],
  ['soon', 1, false],
  ['120', 1, true],
])('with a child fare of %s and %i children, a total is known: %s', (fare, children, isKnown) => {
  const booking = { ...oneWay, goData: { ...oneWay.goData, salePriceChildMOP: fare as never } }
  expect(arePriced(passengersOf(booking, prices, [1, children, 0, 0]))).toBe(isKnown)
})

it('sends the types that travel, and each leg with its own day and stops', () => {
  const order = orderOf(roundTrip, passengersOf(roundTrip, prices, [2, 0, 0, 1]), contact)
  expect(order.passengerParams).toEqual([
    { type: 1, num: 2, priceType: 1, originalPrice: 310, price: 290, discountAmount: 20 },
    { type: 4, num: 1, priceType: 1, originalPrice: 100, price: 100, discountAmount: 0 },
  ])
  expect(order.infoParams).toMatchObject([
    { type: 2, bookingCode: 'B-MA00', useDate: '2027-03-15', upTime: '09:30', downStationLat: 23, carType: 2 },
    { type: 3, bookingCode: 'B-HK00', useDate: '2027-03-17', upStationCode: 'HK02', toCityName: '澳門', carType: 2 },
  ])
})

it.each([
  [[0, 0, 0, 0], 4, [4, 4, 4, 4]],
  [[5, 0, 0, 0], 8, [8, 3, 3, 3]],
  [[5, 3, 0, 0], 8, [5, 3, 0, 0]],
  [[5, 1, 0, 0], 4, [3, 0, 0, 0]],
])('%j under a limit of %i may become %j', (counts, limit, maxima) => expect(maximaOf(counts, limit)).toEqual(maxima))

it.each([
  [0, '00853', '', false, 'addPassengers'],
  [1, '00853', '', false, 'phoneEmpty'],
  [1, '0086', '12800001111', false, 'phoneError'],
  [1, '00852', '6688123', true, 'phoneError'],
  [1, '00853', '66881234', false, 'pleaseAgreeHKMOExpress'],
  [1, '0086', '13800001111', true, undefined],
])('%i babies, %s %s, agreed %s: %s', (babies, phoneAreaCode, phone, isAgreed, refusal) => {
  const key = refusalOf([0, 0, 0, babies], { phoneAreaCode, phone }, isAgreed)
  expect(key?.split('.').at(-1)).toBe(refusal)
})

const TICKETS = { adult: 1, child: 2, elder: 3, baby: 4 }

it.each<[Day, keyof typeof TICKETS]>([
  [[2027, 12, 1], 'baby'],
  [[2024, 3, 16], 'baby'],
  [[2024, 3, 15], 'child'],
  [[2014, 4, 1], 'child'],
  [[2014, 3, 15], 'adult'],
  [[1962, 3, 16], 'adult'],
  [[1962, 2, 31], 'elder'],
])('on 15 March 2027 somebody born %j travels as %s', (birthday, ticket) =>
  expect(verdictOf(birthday, [2027, 3, 15])).toBe(`HkMacao.submitOrder.tips.canPurchase${TICKETS[ticket]}`),
)
