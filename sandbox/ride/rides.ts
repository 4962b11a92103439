import type { LiveryOrderRequest, NewLiveryOrder, OrderEvaluation } from '../../src/common/api/taxi'
import { pageUrl } from '../../src/shell/address'
import { type Order, defineOrders } from '../order/book'
import { slice } from '../world'

/** Where a ride stands, with the state that its order shows there. The dispatch knows more steps than the order. */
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

/** What is to become of a ride. */
export type Story = 'usual' | 'nobody' | 'reassigned' | 'otherTrip' | 'ordinaryTaxi' | 'noReply' | 'cancelled' | 'full'

/** Times are moments of the world's clock. */
export type RideDetail = {
  request: LiveryOrderRequest
  story: Story
  /** A ride that is handed to another car gets a further one; the last counts. */
  liveryIds: number[]
  stage: Stage
  /** When the stage began. */
  since: number
  /** When the passenger wants to leave. */
  useAt: number
  /** A driver has taken it; that stays true when it is cancelled afterwards. */
  hasDriver?: boolean
  /** Why it was cancelled or has failed. */
  remark?: string
  /** When the ordinary-taxi service was called as well. */
  alsoCalledAt?: number
  evaluation?: OrderEvaluation
  /** Only the dispatch system still keeps it: it is read at the history's address. */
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
/** It still goes on by itself. */
export const isAlive = (ride: Ride) => isBeforeBoarding(ride) || ride.detail.stage === 'riding'

/** Also by an id that it had before it was handed to another car. */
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
