/*
 * Sends orders through the sandbox's HTTP route, built with the app's own order code, and reads
 * the reply's message. The refusal table spoils one thing in a valid order per row and expects the
 * matching reason. The last test follows seats through time by moving the world's clock.
 */
import { beforeEach, expect, it } from 'vitest'
import type { ExpressOrderSubmit, ExpressTrain } from '@/common/api/coach'
import { addDate } from '@/common/time/date'
import { tripQueryOf } from '@/features/coach/journey'
import { orderOf, passengersOf } from '@/pages/HkMacao/submitOrder/order'
import { legOut } from '../../tests/sample-coach'
import { MINUTE, setClock } from '../clock'
import { sandbox } from '../index'
import { customerByPhone, newToken } from '../passengers'
import { resetWorld } from '../world'
import { coachOrders } from './orders'
import { stopSwitch } from './stop'
import { CAR_TYPE, reductions, tripsOf } from './trips'

beforeEach(() => resetWorld())

function orderFor(code: string, counts: number[]): ExpressOrderSubmit {
  const useDate = addDate(1)
  // Tomorrow's trips haven't left at any hour of today, so the result doesn't depend on when the
  // tests run.
  const goData = (tripsOf(tripQueryOf(legOut, useDate)) as ExpressTrain[]).find(({ trainCode }) => trainCode === code)!
  const booking = { orderType: 4 as const, citys: legOut, goData, useDate, carType: CAR_TYPE }
  return orderOf(booking, passengersOf(booking, reductions, counts), { phoneAreaCode: '00852', phone: '51234567' })
}

async function submit(order: ExpressOrderSubmit): Promise<string> {
  const authorization = newToken(customerByPhone({ phone: '66000001', phoneAreaCode: '00853' }))
  const call = { method: 'POST', headers: { authorization, 'content-type': 'application/json' } }
  const reply = await sandbox.request('/prod-api/app/express/order/submitExpress', {
    ...call,
    body: JSON.stringify(order),
  })
  return (await reply.json()).msg
}

// The reasons depend on the order of the checks in refusalOf: eleven passengers must meet the
// limit before the fares are compared. The product 3 * 115.1 has to differ from the 345.3 that is
// summed in cents.
it.each<[string, (order: ExpressOrderSubmit) => unknown, string]>([
  ['the trip of another day', ({ infoParams }) => (infoParams[0]!.useDate = addDate(2)), '班次不存在'],
  ['the time of another station', ({ infoParams }) => (infoParams[0]!.upStationCode = 'MA01'), '班次不存在'],
  ['a return with one leg', (order) => (order.orderType = 5), '訂單類型不符'],
  ['an amount with a binary tail', (order) => (order.totalAmount = 3 * 115.1), '票價'],
  ['a fare of its own', ({ passengerParams }) => (passengerParams[0]!.type = 1), '票價'],
  ['too many passengers', ({ passengerParams }) => (passengerParams[0]!.num = 11), '人數上限'],
  ['a day that is stopped', () => stopSwitch.set('told by a dialog'), '暫停服務'],
])('refuses %s', async (_, spoil, reason) => {
  // Z120 leaves at 20:30 and so has night fares, whose fractions the row with the binary tail
  // needs.
  const order = orderFor('Z120', [0, 3, 0, 0])
  spoil(order)
  expect(await submit(order)).toContain(reason)
  // A refusal must come before `place`, or the refused order would hold seats.
  expect(coachOrders.all()).toEqual([])
})

it('holds the seats of an order until it closes unpaid', async () => {
  const order = orderFor('Z113', [1, 1, 0, 0])
  // Z113 starts with 3 seats. The first order takes 2, and the 1 left is too few for the same
  // order again.
  expect([await submit(order), await submit(order)]).toEqual(['操作成功', '餘票不足'])
  // The unpaid order must have closed by then: its status turns to 20, and seatsTaken no longer
  // counts it.
  setClock({ jump: 13 * MINUTE })
  expect(await submit(order)).toBe('操作成功')
})
