import type { LiveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { KIND } from './kinds'

/** The order as the page shows it. `isShare` is true for somebody else's order. */
export type RideInfo = LiveryOrder & { isShare: boolean }
type State = Pick<LiveryOrder, 'status' | 'orderType'>

const { submitSuccess, release, responded, appointmentSuccess, orderSent } = ORDER_STATUS
const { waiting, receiving, underway, unpaid, finish, noReply, appointmentFail, cancel, closed } = ORDER_STATUS

const SUBMITTED: number[] = [submitSuccess, release, responded]
const WITHOUT_CAR: number[] = [...SUBMITTED, appointmentSuccess, orderSent]
const FINAL: number[] = [finish, cancel, noReply, appointmentFail, closed]
const KNOWN: number[] = Object.values(ORDER_STATUS)

/** The task of the page: to search for a car now, to wait for a booked one, to follow the car, or nothing any more. */
export type Phase = 'finding' | 'booked' | 'tracking' | 'final'

export function phaseOf({ status, orderType }: State): Phase {
  if (WITHOUT_CAR.includes(status)) return orderType === KIND.now ? 'finding' : 'booked'
  return FINAL.includes(status) ? 'final' : 'tracking'
}

/** The operator hasn't answered the order yet. */
export const isJustSubmitted = (status: number) => SUBMITTED.includes(status)
export const isPickingUp = (status?: number) => status === waiting || status === receiving
/** Whether this is a state of a newer back end, or none that can be read. Nobody can tell then how the ride stands. */
export const isNewState = (status?: number) => status !== undefined && !KNOWN.includes(status)
export const isOnTheRoad = (status?: number) => isPickingUp(status) || status === underway || isNewState(status)

/**
 * Whether an order can be cancelled. A list can cancel any booking; the ride page only those that the operator has
 * already handled.
 */
export function canCancel({ status, orderType, isShare }: State & { isShare?: boolean }, from: 'list' | 'ridePage') {
  if (isShare) return false
  if (isJustSubmitted(status)) return from === 'list' || orderType === KIND.now
  return WITHOUT_CAR.includes(status) || isPickingUp(status)
}

/** The state that is shown. Only bookings can be closed; a ride for now is cancelled instead. */
export function shownState(order: State): State {
  const [orderType, status] = [Number(order.orderType) as State['orderType'], Number(order.status)]
  return { orderType, status: orderType === KIND.now && status === closed ? cancel : status }
}

export const shownOrder = (order: LiveryOrder, isShare: boolean): RideInfo => ({
  ...order,
  ...shownState(order),
  liveryInfo: order.liveryInfo ?? {},
  isShare,
})

export type Panel =
  | 'finding'
  | 'appointmentSuccess'
  | 'orderReceived'
  | 'orderOnward'
  | 'orderUnpaid'
  | 'orderFinish'
  | 'orderReceivedCancel'
  | 'orderCancel'

const PANELS: Record<number, Panel> = {
  [noReply]: 'orderCancel',
  [appointmentFail]: 'appointmentSuccess',
  [closed]: 'appointmentSuccess',
  [waiting]: 'orderReceived',
  [receiving]: 'orderReceived',
  [underway]: 'orderOnward',
  [unpaid]: 'orderUnpaid',
  [finish]: 'orderFinish',
}

const WAITING_PANELS: Record<number, Panel> = {
  [KIND.now]: 'finding',
  [KIND.booked]: 'appointmentSuccess',
  [KIND.airport]: 'appointmentSuccess',
}

export function panelOf({ status, orderType, liveryInfo }: LiveryOrder): Panel | undefined {
  if (status === cancel) return liveryInfo.driverId ? 'orderReceivedCancel' : 'orderCancel'
  if (!WITHOUT_CAR.includes(status)) return PANELS[status]
  return WAITING_PANELS[orderType]
}

const WITHOUT_LOCATING: (Panel | undefined)[] = ['orderCancel', 'orderUnpaid', 'orderFinish']
export const offersLocating = (panel?: Panel) => !WITHOUT_LOCATING.includes(panel)

/** Whether the passenger has chosen a drop-off. If not, the order was sent with `NO_DROP_OFF`. */
export const hasDropOff = ({ isOpenGetOffAddress }: Partial<Pick<LiveryOrder, 'isOpenGetOffAddress'>>) =>
  Number(isOpenGetOffAddress) === 1

/** The back end wants a drop-off in every order. This made-up one means that the passenger tells the driver. */
export const NO_DROP_OFF = {
  isOpenGetOffAddress: '0',
  toLat: '22.185423',
  toLon: '113.558233',
  toAddress: 'Orvexa的士',
}
