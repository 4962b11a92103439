/*
 * Plays rides through the sandbox's own calls and checks the answers that the app would read. No
 * test waits: setClock moves the world's clock, and the next request finds the ride where it
 * should be by then. Each test begins with a fresh world and a new token for the same passenger,
 * and most of them vary one valid order.
 */
import { beforeEach, expect, it } from 'vitest'
import { DAY, MINUTE, SECOND, momentOf, now, setClock, timeText } from '../clock'
import { changes } from '../config/settings'
import { sandbox } from '../index'
import { customerByPhone, newToken } from '../passengers'
import { resetWorld } from '../world'
import { story } from './life'

/**
 * A complete immediate order that is accepted as it stands, so a refusal in a test comes from the
 * fields which that test changes.
 */
const call = {
  orderType: 1,
  address: '大三巴牌坊',
  lat: 22.19467,
  lon: 113.54601,
  adCode: '820000',
  toAddress: '澳門旅遊塔',
  toLat: 22.17668,
  toLon: 113.54202,
  isOpenGetOffAddress: 1,
  infoParam: {
    isGroupOrder: 0,
    groupId: 2,
    carKindId: 11,
    peopleNum: 5,
    isCallOther: 0,
    passengerAreaCode: '00853',
    passengerPhone: '66881234',
    passengerName: '乘客',
  },
}

const tokenOf = (phone: string) => newToken(customerByPhone({ phone, phoneAreaCode: '00853' }))
let token = ''
beforeEach(() => {
  resetWorld()
  token = tokenOf('66881234')
})

/**
 * The presence of a body decides between POST and GET. Only the parsed answer is returned, so the
 * tests look at the code inside it and not at the HTTP status.
 */
async function ask(path: string, body?: object, authorization = token) {
  const headers = { authorization, 'content-type': 'application/json' }
  const options = { method: body ? 'POST' : 'GET', headers, body: body && JSON.stringify(body) }
  return (await sandbox.request(`/prod-api/app/${path}`, options)).json()
}
/**
 * The changes replace whole fields: an infoParam of {} drops all the rider's details instead of
 * merging with them.
 */
const submit = async (changes = {}) => ask('livery/order/submit', { ...call, ...changes })
const orderOf = async (id: number) => (await ask(`livery/order/${id}`)).data
const dispatchOf = async (number: string) => (await ask(`orvexa/orderStatusSearch?orderId=${number}`)).data
const cancel = async (searchId: number, by = token) => ask('livery/order/cancel', { searchId, search: '行程有變' }, by)

it('takes a ride from the search to its fare, each step under a new number of the dispatch', async () => {
  const { liveryId, telecallOrderNo } = (await submit()).data
  const steps = new Map<number, number>()
  const places = new Set<string>()
  // Steps of five seconds are shorter than the eight seconds of the stage assigned, so that one
  // can't be jumped over.
  for (let second = 0; second < 900; second += 5) {
    const { newStatus, gpsData } = await dispatchOf(telecallOrderNo)
    // The map keeps the order in which the dispatch's numbers first appear, and the latest order
    // state for each.
    steps.set(newStatus, (await orderOf(liveryId)).status)
    places.add(JSON.stringify(gpsData))
    setClock({ jump: 5 * SECOND })
  }
  // The dispatch goes through 1, 5, 7, 8, 9 and 2. Coming and arrived, its 7 and 8, share the
  // state 135, which is why that stands here twice.
  expect([...steps.values()]).toEqual([100, 130, 135, 135, 140, 145])
  expect([...steps.keys()].at(-1)).toBe(2)
  // The car has to move along its way, not leap from one end to the other.
  expect(places.size).toBeGreaterThan(30)
  expect(Number((await orderOf(liveryId)).orderAmount)).toBeGreaterThan(21)
  // The ride is unpaid by now, and boarding was the last chance to cancel.
  expect((await cancel(liveryId)).code).toBe(500)
})

it.each([
  ['14:00', [100, 125, 125, 125, 130]],
  ['11:05', [100, 115, 115, 125, 130]],
])('keeps a booking for %s until its time is near; a full time has a waiting list', async (clock, states) => {
  const useTime = timeText(now() + 2 * DAY, `YYYY-MM-DD ${clock}:00`)
  const { liveryId, telecallOrderNo } = (await submit({ orderType: 2, useTime })).data
  // 6 is the answer for a booking whose car is named while it is still lined up.
  const isNamed = async () => (await ask(`orvexa/scheduleOrderSearch?orderId=${telecallOrderNo}`)).data.status === 6
  const seen = []
  const named = []
  const begin = momentOf(useTime)
  // The moments lie around the limits in life.ts and dispatch.ts: the waiting list ends 55 minutes
  // ahead, the car is named 30 minutes ahead and the ride is assigned 10 minutes ahead. The extra
  // second puts the last moment just past its limit.
  for (const at of [now(), now() + MINUTE, begin - 60 * MINUTE, begin - 20 * MINUTE, begin - 10 * MINUTE + SECOND]) {
    setClock({ jump: at - now() })
    seen.push((await orderOf(liveryId)).status)
    named.push(await isNamed())
  }
  expect(seen).toEqual(states)
  // The fifth moment is left out, since the ride is assigned by then and the dispatch answers 2
  // instead of 6.
  expect(named.slice(0, 4)).toEqual([false, false, false, true])
})

it('tells under the old number where a reassigned ride goes on', async () => {
  story.set('is reassigned on the way')
  const { liveryId, telecallOrderNo } = (await submit()).data
  // The ride is assigned after 15 seconds, coming after 23 and handed on after 38, so at 40 the
  // second car is in its first stage, 130.
  setClock({ jump: 40 * SECOND })
  const { newStatus, newLiveryOrderId } = await dispatchOf(telecallOrderNo)
  const [old, next] = [await orderOf(liveryId), await orderOf(newLiveryOrderId)]
  expect([newStatus, old.status, next.status]).toEqual([11, 155, 130])
  expect(next.carNumber).not.toBe(old.carNumber)
})

it('cancels an order once, and for its own passenger only', async () => {
  const { liveryId } = (await submit()).data
  const codes = []
  // The passenger's own attempts come last: the 200 shows that the refused ones before it left the
  // ride open, and the 1002 that it can't be cancelled twice.
  for (const by of [tokenOf('66000000'), '', token, token]) codes.push((await cancel(liveryId, by)).code)
  expect(codes).toEqual([500, 401, 200, 1002])
  expect((await ask('livery/queryUnfinishOrderList')).rows).toEqual([])
})

// The two rows for 11:05 differ only in the setting: a full time is accepted while there are
// waiting lists and refused without them.
it.each([
  ['11:00', '1', 200],
  ['11:05', '1', 200],
  ['11:05', '0', 500],
  ['11:10', '1', 500],
  ['11:15', '1', 500],
  ['18:00', '1', 500],
  ['18:30', '1', 200],
])('answers a booking for %s, with waiting lists %s, by %i', async (clock, isEnableAlternate, code) => {
  Object.assign(changes(), { isEnableAlternate })
  const useTime = timeText(now() + 2 * DAY, `YYYY-MM-DD ${clock}:00`)
  expect((await submit({ orderType: 2, useTime })).code).toBe(code)
})

const landed = { flightNo: 'NX619', arrTime: '2020-01-01 09:00:00', afterArrTime: 30 }

// The rows end at different checks. A missing rider, time or flight is found by lackingIn, times
// in the past by objectionTo, and the booking for 2099 by objectionToBooking. The last row has a
// time far ahead so that only the flight can be the reason.
it.each([
  ['without a region', { adCode: '' }],
  ['without a rider', { infoParam: {} }],
  ['for a booking without a time', { orderType: 2 }],
  ['for a booking in the past', { orderType: 2, useTime: '2020-01-01 09:00:00' }],
  ['for a booking beyond the window', { orderType: 2, useTime: '2099-01-01 09:00:00' }],
  ['for a flight that has long landed', { orderType: 3, useTime: landed.arrTime, fightParam: landed }],
  ['from the airport without a flight', { orderType: 3, useTime: '2099-01-01 09:00:00' }],
])('refuses an order %s', async (_, changes) => expect((await submit(changes)).code).toBe(500))
