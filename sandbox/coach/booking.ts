/*
 * Takes a passenger's coach order and places it only if it agrees with what the timetable offers
 * at that moment. The route first looks for lacking fields, then refusalOf finds the trips anew
 * and compares legs, seats and amounts with them. Nothing from the client is taken as a price
 * without this comparison. A placed order counts in seatsTaken, so the next request sees fewer
 * seats.
 */
import type { ExpressInfoParam, ExpressOrderSubmit, ExpressTrain } from '../../src/common/api/coach'
import type { Calls } from '../business'
import { appConfig } from '../config/settings'
import { news } from '../home/news'
import { forPassenger } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking } from '../reply'
import { coachOrders, seatsOf } from './orders'
import { CAR_TYPE, boardingTime, reductionSwitch, tripsOf } from './trips'

const FIELDS = 'phoneAreaCode phone orderType passengerParams infoParams totalAmount discountAmount orderAmount'
const LEG_FIELDS = 'bookingCode fromCityName toCityName upStationCode upStationName downStationCode downStationName'
/**
 * The types of the legs in their order, joined by commas: one leg of type 1 for a single trip,
 * type 2 and then 3 for a return.
 */
const LEG_TYPES: Record<number, string> = { 4: '1', 5: '2,3' }

/**
 * A row's `type` counts from 1, so `type - 1` is the index here. Each pair names the fare in a
 * trip and the reduction in the price list.
 */
const TYPES = [
  ['salePriceMOP', 'man'],
  ['salePriceChildMOP', 'children'],
  ['salePriceElderMOP', 'oldPeople'],
  ['salePriceBabyMOP', 'baby'],
] as const

const NO_REDUCTIONS = { man: 0, children: 0, oldPeople: 0, baby: 0 }

/** Sums up in cents, so that an amount with a tail of binary digits is noticed. */
const sum = (amounts: number[]) => amounts.reduce((cents, amount) => cents + Math.round(amount * 100), 0) / 100

/**
 * The leg must match a trip that is still offered, down to the boarding time. Z113 leaves MA01 at
 * 13:00 and MA02 at 13:15, so a leg from MA02 with 13:00 finds nothing.
 */
function tripFor(leg: ExpressInfoParam): ExpressTrain | undefined {
  const trips = tripsOf(leg)
  const trip = typeof trips === 'string' ? undefined : trips.find(({ bookingCode }) => bookingCode === leg.bookingCode)
  const isAsShown = trip?.trainCode === leg.trainCode && leg.carType === CAR_TYPE
  return trip && isAsShown && boardingTime(trip) === leg.upTime ? trip : undefined
}

function isStopped(day: string): boolean {
  const { bizWithdrawalFlag, bizWithdrawalBeginTime = '', bizWithdrawalEndTime = '' } = news().coaches ?? {}
  // Times are compared as text, which works because both sides have the form "YYYY-MM-DD
  // HH:mm:ss".
  const start = `${day} 00:00:00`
  return Number(bizWithdrawalFlag) === 1 && bizWithdrawalBeginTime <= start && start <= bizWithdrawalEndTime
}

function hasRightAmounts(order: ExpressOrderSubmit, trips: ExpressTrain[]): boolean {
  const rows = order.passengerParams
  const reductions = reductionSwitch.value()() ?? []
  // The list may hold its order types as text, hence Number. A list without this type, or no list
  // at all, means no reduction.
  const offs = reductions.find(({ orderType }) => Number(orderType) === order.orderType) ?? NO_REDUCTIONS
  const total = (field: 'originalPrice' | 'price' | 'discountAmount') => sum(rows.map((row) => row.num * row[field]))
  const areFaresRight = rows.every(({ type, originalPrice, price, discountAmount }) => {
    const [fare, off] = TYPES[type - 1]!
    // The fare covers all legs, but the reduction is taken once per person. For an adult's return
    // by day that is 160 + 160 = 320, less 30, so 290; two adults make 640, 60 and 580.
    const full = sum(trips.map((trip) => trip[fare]))
    return originalPrice === full && discountAmount === offs[off] && price === sum([full, -offs[off]])
  })
  return (
    areFaresRight &&
    order.totalAmount === total('originalPrice') &&
    order.discountAmount === total('discountAmount') &&
    order.orderAmount === total('price')
  )
}

/**
 * Gives the first reason against the order, or undefined. The order of checks matters:
 * hasRightAmounts relies on known passenger types and on a trip for each leg.
 */
function refusalOf(order: ExpressOrderSubmit): string | undefined {
  const { orderType, infoParams: legs, passengerParams: rows } = order
  const [out, back] = legs
  if (!out || String(legs.map(({ type }) => type)) !== LEG_TYPES[orderType]) return '行程與訂單類型不符'
  if (back && (back.fromCityCode !== out.toCityCode || back.useDate < out.useDate)) return '返程有誤'
  if (isStopped(out.useDate)) return '該日期暫停服務'
  // A leg without a trip adds nothing to the list, so a shorter list tells that one is missing.
  const trips = legs.flatMap((leg) => tripFor(leg) ?? [])
  if (trips.length < legs.length) return '班次不存在或已開出，請重新選擇'
  if (rows.length === 0 || rows.some(({ type, num }) => !TYPES[type - 1] || !Number.isInteger(num) || num < 1))
    return '乘客人數有誤'
  if (seatsOf(rows) > Number(appConfig().expressPersonLimit)) return '超出每筆訂單的人數上限'
  if (trips.some(({ validNumber }) => validNumber < seatsOf(rows))) return '餘票不足'
  if (!hasRightAmounts(order, trips)) return '票價已更新，請重新選擇班次'
}

export const bookingCalls: Calls = (api) => {
  api.post(
    '/prod-api/app/express/order/submitExpress',
    forPassenger(async (context, passenger) => {
      const order = (await bodyOf(context)) as ExpressOrderSubmit
      // The legs are examined only if the order itself lacks nothing, since `infoParams` could be
      // absent otherwise.
      const lack =
        lacking(order, FIELDS.split(' ')) ??
        order.infoParams.map((leg) => lacking(leg, LEG_FIELDS.split(' '))).find(Boolean)
      if (lack) return refuseLacking(context, lack)
      const refusal = refusalOf(order)
      if (refusal) return refuse(context, refusal)
      const { orderType, infoParams, passengerParams, phone, phoneAreaCode } = order
      const contact = { phone, phoneAreaCode }
      const detail = { orderType, expressInfoList: infoParams, expressPassengerList: passengerParams, contact }
      const { id, number } = coachOrders.place(passenger, { amount: order.orderAmount, detail })
      // The two ids differ: `orderId` carries the order's number, `expressId` its id.
      return ok(context, { orderId: number, expressId: id })
    }),
  )
}
