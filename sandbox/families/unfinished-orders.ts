import type { UnfinishedOrder } from '../../src/common/api/order'
import type { Family } from '../index'
import { type Customer, forPassenger, passengerOf } from '../passengers'
import { ok, rows } from '../reply'
import { slice } from '../world'

/** A ride that was called and lives by itself; `calledAt` in milliseconds. Without a customer it is everybody's. */
type Ride = { customerId: number | null; orderType: number; calledAt: number }
const unfinished = slice('unfinishedOrders', () => ({ ride: null as Ride | null, others: [] as UnfinishedOrder[] }))

/** From which second on a ride is in which state: submitted, the driver comes, it runs, it is to be paid, it is finished. */
const LIFE: [second: number, status: number][] = [
  [0, 100],
  [30, 135],
  [60, 140],
  [90, 145],
  [120, 150],
]
const FINISHED = 150

function statusOf({ calledAt }: Ride): number {
  const age = (Date.now() - calledAt) / 1000
  return LIFE.findLast(([second]) => age >= second)![1]
}

function rideOf({ id }: Customer): UnfinishedOrder[] {
  const { ride } = unfinished()
  if (!ride || (ride.customerId ?? id) !== id || statusOf(ride) === FINISHED) return []
  return [
    {
      orderType: ride.orderType,
      status: statusOf(ride),
      orderId: 9001,
      detail: { id: 3001, telecallOrderNo: 'D3001' },
    },
  ]
}

const family: Family = (api) => {
  api.get(
    '/prod-api/app/livery/queryUnfinishOrderList',
    forPassenger((context, passenger) => rows(context, [...rideOf(passenger), ...unfinished().others])),
  )

  // Who answers these calls comes later.
  api.post('/prod-api/app/livery/order/submit', async (context, next) => {
    const passenger = passengerOf(context)
    const { orderType = 1 } = await context.req.raw
      .clone()
      .json()
      .catch(() => ({}))
    if (passenger) unfinished().ride = { customerId: passenger.id, orderType, calledAt: Date.now() }
    await next()
  })
  api.post('/prod-api/app/livery/order/cancel', async (_, next) => {
    unfinished().ride = null
    await next()
  })

  /** A ride without the way through the booking pages. */
  api.post('/sandbox/taxi-call', (context) => {
    unfinished().ride = { customerId: null, orderType: 1, calledAt: Date.now() }
    return context.redirect('/sandbox/home/')
  })
  /** Orders for everybody, in place of those that were set before. */
  api.put('/sandbox/unfinished-orders', async (context) => {
    unfinished().others = await context.req.json()
    return ok(context)
  })
}

export default family
