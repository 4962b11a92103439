import type { LiveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { KIND } from './kinds'

/** The order as the page shows it. `isShare` is true for somebody else's order. */
export type RideInfo = LiveryOrder & { isShare: boolean }
type State = Pick<LiveryOrder, 'status' | 'orderType'>

/**
 * How far a ride has come. An order is accepted when the operator has answered it. Only bookings fail; a search for a taxi
 * is cancelled instead.
 */
type Stage = 'submitted' | 'accepted' | 'pickingUp' | 'riding' | 'unpaid' | 'paid' | 'cancelled' | 'failed'
type StateName = keyof typeof ORDER_STATUS

const STAGES: Record<StateName, Stage> = {
  submitSuccess: 'submitted',
  release: 'submitted',
  responded: 'submitted',
  appointmentSuccess: 'accepted',
  orderSent: 'accepted',
  waiting: 'pickingUp',
  receiving: 'pickingUp',
  underway: 'riding',
  unpaid: 'unpaid',
  finish: 'paid',
  noReply: 'cancelled',
  cancel: 'cancelled',
  appointmentFail: 'failed',
  closed: 'failed',
}
const NAMES = Object.keys(STAGES) as StateName[]

function stageOf(status?: number): Stage | undefined {
  const name = NAMES.find((one) => ORDER_STATUS[one] === status)
  return name && STAGES[name]
}

const isIn =
  (...stages: (Stage | undefined)[]) =>
  (status?: number) =>
    status !== undefined && stages.includes(stageOf(status))

export const isJustSubmitted = isIn('submitted')
const isWithoutCar = isIn('submitted', 'accepted')
export const isPickingUp = isIn('pickingUp')
export const hasBoarded = isIn('riding', 'unpaid', 'paid')
export const isPaid = isIn('paid')
const isOver = isIn('paid', 'cancelled', 'failed')
/** Whether this is a state of a newer back end, or none that can be read. Nobody can tell then how the ride stands. */
export const isNewState = isIn(undefined)
export const isOnTheRoad = isIn('pickingUp', 'riding', undefined)

/** The task of the page: to search for a car now, to wait for a booked one, to follow the car, or nothing any more. */
export type Phase = 'finding' | 'booked' | 'tracking' | 'final'

export function phaseOf({ status, orderType }: State): Phase {
  if (isWithoutCar(status)) return orderType === KIND.now ? 'finding' : 'booked'
  return isOver(status) ? 'final' : 'tracking'
}

/**
 * Whether an order can be cancelled. A list can cancel any booking; the ride page only those that the operator has
 * already handled.
 */
export function canCancel({ status, orderType, isShare }: State & { isShare?: boolean }, from: 'list' | 'ridePage') {
  if (isShare) return false
  if (isJustSubmitted(status)) return from === 'list' || orderType === KIND.now
  return isWithoutCar(status) || isPickingUp(status)
}

/** The state that is shown. Only bookings can be closed; a ride for now is cancelled instead. */
export function shownState(order: State): State {
  const [orderType, status] = [Number(order.orderType) as State['orderType'], Number(order.status)]
  return { orderType, status: orderType === KIND.now && status === ORDER_STATUS.closed ? ORDER_STATUS.cancel : status }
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

const PANELS: Partial<Record<Stage, Panel>> = {
  pickingUp: 'orderReceived',
  riding: 'orderOnward',
  unpaid: 'orderUnpaid',
  paid: 'orderFinish',
  cancelled: 'orderCancel',
  failed: 'appointmentSuccess',
}

const WAITING_PANELS: Record<number, Panel> = {
  [KIND.now]: 'finding',
  [KIND.booked]: 'appointmentSuccess',
  [KIND.airport]: 'appointmentSuccess',
}

export function panelOf({ status, orderType, liveryInfo }: LiveryOrder): Panel | undefined {
  if (isWithoutCar(status)) return WAITING_PANELS[orderType]
  if (status === ORDER_STATUS.cancel && liveryInfo.driverId) return 'orderReceivedCancel'
  const stage = stageOf(status)
  return stage && PANELS[stage]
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
