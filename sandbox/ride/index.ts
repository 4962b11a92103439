import type { UnfinishedOrder } from '../../src/common/api/order'
import type { Business, Calls } from '../business'
import { type Customer, forPassenger } from '../passengers'
import { ok, rows } from '../reply'
import { slice } from '../world'
import { fixed } from './fixed'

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

const calls: Calls = (api) => {
  api.get(
    '/prod-api/app/livery/queryUnfinishOrderList',
    forPassenger((context, passenger) => rows(context, [...rideOf(passenger), ...unfinished().others])),
  )

  /** Orders for everybody, in place of those that were set before. */
  api.put('/sandbox/unfinished-orders', async (context) => {
    unfinished().others = await context.req.json()
    return ok(context)
  })
}

export default { title: 'Taxi rides', calls, fixed } satisfies Business
