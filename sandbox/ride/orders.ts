/*
 * Serves the passenger's calls about rides, from the order to the list of unfinished ones. A new
 * order has to pass lackingIn, which looks for absent fields, and then objectionTo, which judges
 * their values, before openRide creates the ride. Calls that change a ride find it through ownRide
 * and so reach only the passenger's own, whereas reading by id asks for no owner. The last call
 * replaces the planted orders that are added to everybody's list.
 */
import type { Context } from 'hono'
import type { UnfinishedOrder } from '../../src/common/api/order'
import type { LiveryOrderRequest } from '../../src/common/api/taxi'
import type { Calls } from '../business'
import { MINUTE, momentOf, now } from '../clock'
import { NO_SUCH_ORDER, isOpen } from '../order/book'
import { type Customer, forPassenger } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking, rows } from '../reply'
import { objectionToBooking } from '../travel/ahead'
import { slice } from '../world'
import { driverById } from './car'
import { enter, openRide } from './life'
import { recordOf } from './record'
import { type Ride, idsOf, isBeforeBoarding, liveryIdOf, rideByLiveryId, rides, statusOf } from './rides'

const PLACES = ['orderType', 'lat', 'lon', 'address', 'adCode', 'toLat', 'toLon', 'toAddress', 'isOpenGetOffAddress']
const RIDER = [
  'isGroupOrder',
  'groupId',
  'carKindId',
  'peopleNum',
  'isCallOther',
  'passengerAreaCode',
  'passengerPhone',
]
/**
 * Sets a cancellation that comes too late, because the order has ended or goes on under another
 * id, apart from other refusals.
 */
const NOTHING_TO_DO = 1002

/**
 * Names only the first gap. The empty defaults let an order without infoParam be refused for a
 * missing field instead of throwing. A time is needed unless the ride is immediate, and flight
 * details only for type 3.
 */
function lackingIn(request: Partial<LiveryOrderRequest>): string | undefined {
  const { orderType, infoParam = {}, fightParam = {} } = request
  return (
    lacking(request, orderType === 1 ? PLACES : [...PLACES, 'useTime']) ??
    lacking(infoParam, RIDER) ??
    lacking(fightParam, orderType === 3 ? ['flightNo', 'arrTime', 'afterArrTime'] : [])
  )
}

/**
 * Relies on lackingIn having run, since infoParam is read here without a check.
 */
function objectionTo(request: LiveryOrderRequest): string | undefined {
  const { orderType, lat, lon, adCode, toLat, toLon, useTime = '', infoParam, fightParam } = request
  if (![1, 2, 3].includes(orderType)) return '訂單類型有誤'
  // Number gives 0 or NaN for a bad coordinate, and both fail, so a coordinate of exactly 0 is
  // refused too.
  if (![lat, lon, toLat, toLon].every(Number)) return '位置有誤'
  if (!String(adCode).startsWith('82')) return '出發地不在服務範圍內'
  // Has to come before the comparisons with now: NaN is never less than a number, so an unreadable
  // time would pass them.
  if (orderType !== 1 && Number.isNaN(momentOf(useTime))) return '預約時間有誤'
  if (orderType === 2 && momentOf(useTime) < now()) return '預約時間已過，請重新選擇'
  if (orderType === 2) return objectionToBooking(useTime, infoParam.carKindId)
  // The wait after landing counts: a flight at 18:00 with 30 minutes can be ordered until 18:30.
  // openRide works out the same moment for useAt.
  if (orderType === 3 && momentOf(useTime) + Number(fightParam?.afterArrTime) * MINUTE < now())
    return '接機時間已過，請重新選擇'
}

/** Unfinished orders of other services, and orders that a test has written in full. Every passenger sees them. */
const planted = slice('unfinishedOrders', () => ({ others: [] as UnfinishedOrder[] }))

function unfinishedOf(ride: Ride): UnfinishedOrder {
  const { liveryId, orderId, telecallOrderNo } = idsOf(ride)
  const { orderType } = ride.detail.request
  return { orderType, status: statusOf(ride), orderId, detail: { id: liveryId, telecallOrderNo } }
}

/**
 * A stranger's ride gives the same undefined as an unknown id, so callers answer both alike. Ids
 * from before a reassignment are found as well.
 */
function ownRide(liveryId: unknown, passenger: Customer) {
  const ride = rideByLiveryId(liveryId)
  return ride?.customerId === passenger.id ? ride : undefined
}

/** Reads a ride. Anybody may do so, since the friend who follows a shared trip has only its id. */
function read(context: Context, liveryId: number, isHistory = false) {
  const ride = rideByLiveryId(liveryId)
  // Splits the rides between the two calls: each refuses what the other one serves. An absent
  // isHistory counts as false.
  if (!ride || Boolean(ride.detail.isHistory) !== isHistory) return refuse(context, NO_SUCH_ORDER)
  // The id that was asked for is passed on, since recordOf shows a ride under an earlier id as
  // cancelled.
  return ok(context, recordOf(ride, liveryId))
}

export const orderCalls: Calls = (api) => {
  api.post(
    '/prod-api/app/livery/order/submit',
    forPassenger(async (context, passenger) => {
      // The cast checks nothing, so no field may be relied on until both checks below have passed.
      const request = (await bodyOf(context)) as LiveryOrderRequest
      const missing = lackingIn(request)
      if (missing) return refuseLacking(context, missing)
      const objection = objectionTo(request)
      return objection ? refuse(context, objection) : ok(context, idsOf(openRide(passenger, request)))
    }),
  )

  api.post(
    '/prod-api/app/livery/order/cancel',
    forPassenger(async (context, passenger) => {
      const body = await bodyOf<{ searchId: number; search: string }>(context)
      const missing = lacking(body, ['searchId', 'search'])
      if (missing) return refuseLacking(context, missing)
      const ride = ownRide(body.searchId, passenger)
      if (!ride) return refuse(context, NO_SUCH_ORDER)
      // With the ids 3001 and 3002, cancelling 3001 ends here and leaves the ride with its second
      // car untouched.
      if (ride.closed || liveryIdOf(ride) !== Number(body.searchId)) return refuse(context, '訂單已結束', NOTHING_TO_DO)
      // Also catches a ride that waits for its payment, which is past boarding but not cancelled.
      if (!isBeforeBoarding(ride)) return refuse(context, '行程已開始，不能取消')
      enter(ride, 'cancelled', { remark: body.search })
      return ok(context)
    }),
  )

  api.post(
    '/prod-api/app/livery/go/createOrder',
    forPassenger(async (context, passenger) => {
      const body = await bodyOf(context)
      const missing = lacking(body, ['liveryId', 'tripDistance', 'tripDuration'])
      if (missing) return refuseLacking(context, missing)
      const ride = ownRide(body.liveryId, passenger)
      // Covers a ride that isn't the passenger's and one that has left the search, both with the
      // same message.
      if (ride?.detail.stage !== 'searching') return refuse(context, '訂單已不在尋車中')
      // Keeps the first moment, so that calling again doesn't put off the taxi, which endOfSearch
      // counts from here.
      ride.detail.alsoCalledAt ??= now()
      return ok(context)
    }),
  )

  api.get('/prod-api/app/livery/order/:id', (context) => read(context, Number(context.req.param('id'))))
  api.get('/prod-api/app/livery/tolvikOrder/:id', (context) => read(context, Number(context.req.param('id')), true))
  api.get('/prod-api/app/livery/queryDriverInfo', (context) => {
    const driver = driverById(context.req.query('search'))
    return driver ? ok(context, { serviceTimes: driver.rides }) : refuse(context, '司機不存在')
  })

  api.get(
    '/prod-api/app/livery/queryUnfinishOrderList',
    forPassenger((context, passenger) =>
      rows(context, [...rides.of(passenger).filter(isOpen).map(unfinishedOf), ...planted().others]),
    ),
  )
  // Replaces the whole list rather than adding to it, so an empty array removes the planted orders
  // again.
  api.put('/sandbox/unfinished-orders', async (context) => {
    planted().others = await context.req.json()
    return ok(context)
  })
}
