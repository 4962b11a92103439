import type { LiveryOrderRequest, NewLiveryOrder, OrderEvaluation } from '../../src/common/api/taxi'
import { pageUrl } from '../../src/shell/address'
import { type Order, defineOrders } from '../order/book'
import { slice } from '../world'

/** The stages of a ride, each with the state of its order. The dispatch knows more stages than the order has states. */
export const STATUS = {
  searching: 100,
  waitlisted: 115,
  linedUp: 125,
  assigned: 130,
  onOtherTrip: 135,
  coming: 135,
  arrived: 135,
  riding: 140,
  unpaid: 145,
  paid: 150,
  noReply: 106,
  failed: 120,
  cancelled: 155,
  takenOver: 155,
  closed: 160,
}
export type Stage = keyof typeof STATUS

/** The future of a ride. */
export type Story = 'usual' | 'nobody' | 'reassigned' | 'otherTrip' | 'ordinaryTaxi' | 'noReply' | 'cancelled' | 'full'

/** Times are moments of the world's clock. */
export type RideDetail = {
  request: LiveryOrderRequest
  story: Story
  /** The ride's ids. A ride that is handed to another car gets a further one, and the last one counts. */
  liveryIds: number[]
  stage: Stage
  /** The time at which the stage began. */
  since: number
  /** The time at which the passenger wants to leave. */
  useAt: number
  /** A driver has taken the ride. This stays true if it is cancelled afterwards. */
  hasDriver?: boolean
  /** The reason why it was cancelled or has failed. */
  remark?: string
  /** The time at which the ordinary-taxi service was called as well. */
  alsoCalledAt?: number
  evaluation?: OrderEvaluation
  /** Only the dispatch system still keeps the ride, and the call for old rides reads it. */
  isHistory?: boolean
}
export type Ride = Order<RideDetail>

export const rides = defineOrders<RideDetail>({
  kind: 'CALL',
  letter: 'C',
  due: ({ amount, detail }) => (detail.stage === 'unpaid' ? amount : null),
  onPaid: ({ detail }) => void (detail.stage = 'paid'),
})

const counter = slice('liveryIds', () => ({ last: 3000 }))
export const newLiveryId = () => ++counter().last

export const statusOf = ({ detail }: Ride) => STATUS[detail.stage]
export const liveryIdOf = ({ detail }: Ride) => detail.liveryIds.at(-1)!
export const dispatchNumberOf = (liveryId: number) => `D${liveryId}`

const BEFORE_BOARDING: Stage[] = ['searching', 'waitlisted', 'linedUp', 'assigned', 'onOtherTrip', 'coming', 'arrived']
export const isBeforeBoarding = ({ detail }: Ride) => BEFORE_BOARDING.includes(detail.stage)
/** Whether the ride still goes on by itself. */
export const isAlive = (ride: Ride) => isBeforeBoarding(ride) || ride.detail.stage === 'riding'

/** Finds a ride by its id, also by one from before a reassignment. */
export const rideByLiveryId = (id: unknown) => rides.all().find(({ detail }) => detail.liveryIds.includes(Number(id)))
export const liveryIdIn = (dispatchNumber = '') => Number(/^D(\d+)$/.exec(dispatchNumber)?.[1])
export const rideByDispatchNumber = (dispatchNumber?: string) => rideByLiveryId(liveryIdIn(dispatchNumber))

export function idsOf(ride: Ride): NewLiveryOrder {
  const liveryId = liveryIdOf(ride)
  return { liveryId, orderId: ride.id, telecallOrderNo: dispatchNumberOf(liveryId) }
}

/** The address of the app's page that follows a ride. */
export const pageOfRide = (ride: Ride, more: object = {}) =>
  pageUrl('/pages/order/call/callDetails', { info: { ...idsOf(ride), ...more } })
