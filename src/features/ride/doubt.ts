import type { Id } from '@/common/api/call'
import { type TaxiOrderListItem, queryUnfinishOrderList } from '@/common/api/order'
import {
  type LiveryOrder,
  type LiveryOrderRequest,
  type NewLiveryOrder,
  liveryOrder,
  reservationSubmit,
} from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { inTime } from '@/common/loading/inTime'
import type { Ask } from '@/common/loading/usePolling'
import { isUnanswered } from '@/common/request'
import { unlessRefused } from '@/common/sending/unlessRefused'
import { patienceNow } from '@/common/slowLine'
import { strToDate } from '@/common/time/date'
import { wait } from '@/common/time/wait'
import { storedToken } from '@/common/token'
import { orderLock } from '@/features/placing/orderLock'
import { NO_ORDER } from '@/features/placing/ordersOf'
import { getStorage, readAnew, removeStorage, setStorage, type StoredKey } from '@/platform/storage'
import { KIND } from './kinds'
import { nextLook, patienceAt } from './listing'
import { type Wanted, isOlder, isSameOrder } from './sameOrder'
import { awaitTaxi } from './served'
import { isPickingUp, phaseOf, shownState } from './states'

/*
 * A taxi order is in doubt from its sending until the back end refuses it or the passenger sees its ride: the answer
 * may get lost, or the app may be closed before it comes. The order is stored for all pages, until the sign-out.
 */
const DOUBT = 'doubtfulOrder'
/** `at` is the time at which the order was sent. A good answer adds the `orderId`. */
type Doubt = { request: LiveryOrderRequest; at: number; orderId?: Id }
/**
 * Orders that the passenger has seen, with the requests by which they can be sent again. The passenger may want two
 * taxis for the same way, so none of these counts as the order in doubt.
 */
const KNOWN = 'knownOrders'
type Known = { orderId: string; request?: LiveryOrderRequest }
const MOST_KNOWN = 50
/** Milliseconds. Two bookings for times that are no further apart may be for the same ride. */
const SAME_TIME = 2 * 3_600_000
/** Milliseconds after which the app stops looking for an order. By then its search has found a taxi or has ended. */
const SEARCH_ENDS = 30 * 60_000

export const taxiOrders = orderLock()

/**
 * The order in doubt. A booking stays in doubt until its time. An earlier release stored the bare request, which is
 * ignored.
 */
function doubt(): Doubt | undefined {
  const kept = getStorage<Doubt | null>(DOUBT)
  if (!kept?.request) return
  const { at, request } = kept
  const wantedAt = request.useTime ? strToDate(request.useTime).getTime() : at
  return Date.now() < Math.max(at, wantedAt) + SEARCH_ENDS ? kept : undefined
}
const knownOrders = () => getStorage<Known[]>(KNOWN) ?? []
const knownOrder = (id?: Id) => knownOrders().find(({ orderId }) => orderId === String(id))

/** Another tab of the browser may have sent an order, or shown one. */
const readOtherTabs = () => ([DOUBT, KNOWN] as const).forEach(readAnew)

export function isInDoubt(): boolean {
  readOtherTabs()
  return doubt() !== undefined
}

function know(id: Id, request = knownOrder(id)?.request) {
  const orderId = String(id)
  const others = knownOrders().filter((known) => known.orderId !== orderId)
  setStorage(KNOWN, [...others, { orderId, request }].slice(-MOST_KNOWN))
}

/** Ends the doubt, because the passenger sees the order or was told of it. */
export function endDoubt(orderId: Id) {
  readOtherTabs()
  const last = doubt()
  if (!last || String(last.orderId ?? orderId) !== String(orderId)) return know(orderId)
  setStorage('updateOrderReload', last.request)
  removeStorage(DOUBT)
  know(orderId, last.request)
}

/** Notes an order that another phone has sent, because the passenger was told of it. This phone's own stays in doubt. */
export function noteTold(orderId: Id) {
  if (isInDoubt() && !doubt()!.orderId) know(orderId)
  else endDoubt(orderId)
}

/** Notes an order under way that the passenger sees, however they came to it. */
export function noteSeen(order: LiveryOrder) {
  const last = doubt()
  if (knownOrder(order.orderId)) return
  if (last && isSameOrder(order, last.request)) endDoubt(order.orderId)
  else know(order.orderId)
}

/**
 * The request by which an order was sent: the one stored under the order's id, or else a stored one that asks for the
 * same ride. An order has no stored id if a further taxi was called while it was in doubt.
 */
export function requestOf(order: LiveryOrder): LiveryOrderRequest | undefined {
  const sent = knownOrder(order.orderId)?.request
  if (sent) return sent
  const unnamed = knownOrders().map(({ orderId, request }) => (orderId ? undefined : request))
  const last = getStorage<LiveryOrderRequest>('updateOrderReload')
  return [...unnamed, last].find((request) => request?.adCode && isSameOrder(order, request))
}

/**
 * Sends an order. Gives nothing if a successful answer refuses it. Only the back end's own refusal ends the doubt, and
 * an earlier doubt then returns. If another passenger has signed in meanwhile, the refusal changes nothing.
 */
export async function submitOrder(request: LiveryOrderRequest): Promise<NewLiveryOrder | undefined> {
  const token = storedToken()
  const earlier = doubt()
  const sent: Doubt = { request, at: Date.now() }
  const keep = (key: StoredKey, value: unknown) => void (storedToken() === token && setStorage(key, value))
  const note = (last?: Doubt) => keep(DOUBT, last)
  note(sent)
  try {
    const { code, data } = await reservationSubmit(request)
    if (code !== 200) return note(earlier)
    if (!data?.orderId) throw NO_ORDER
    note({ ...sent, orderId: data.orderId })
    keep('updateOrderReload', request)
    if (storedToken() === token) awaitTaxi(data.liveryId, request.useTime)
    if (earlier && storedToken() === token) know('', earlier.request)
    return data
  } catch (failure) {
    if (!isUnanswered(failure)) note(earlier)
    throw failure
  }
}

/**
 * Finds the wanted order among the unfinished ones. A passenger who is already riding, or has to pay, wants another
 * taxi.
 */
async function findRecord(wanted: Wanted, sentAt: number, ask: Ask): Promise<LiveryOrder | undefined> {
  const { rows } = await ask(() => queryUnfinishOrderList({ searchType: 1 }))
  for (const { orderType, orderId, status, detail } of rows ?? []) {
    const isOver = Number(status) >= ORDER_STATUS.underway
    if (!detail || isOver || Number(orderType) !== Number(wanted.orderType) || knownOrder(orderId)) continue
    // If the back end refuses to show an order, it isn't the wanted one.
    const data = (await ask(() => unlessRefused(liveryOrder({ id: detail.id }))))?.data
    if (data && isSameOrder(data, wanted) && !isOlder(data, sentAt)) return data
  }
}

export type OrderIds = Pick<LiveryOrder, 'id' | 'orderId' | 'telecallOrderNo'>

export const idsOf = ({ id, orderId, telecallOrderNo }: OrderIds): NewLiveryOrder => ({
  liveryId: id,
  orderId,
  telecallOrderNo,
})

/** Finds the order that was sent again in place of a cancelled one. */
export async function findSentAnew(cancelled: LiveryOrder, ask: Ask): Promise<NewLiveryOrder | undefined> {
  const order = await findRecord(cancelled, strToDate(cancelled.createTime).getTime(), ask)
  return order && idsOf(order)
}

/**
 * Finds among the passenger's taxis those that will come for a ride like the wanted one, although this phone hasn't told
 * of them. Another phone has called them.
 */
export function calledElsewhere(taxis: TaxiOrderListItem[], { orderType, useTime }: LiveryOrderRequest) {
  readOtherTabs()
  const isNear = (other?: string) =>
    orderType === KIND.now || Math.abs(strToDate(other).getTime() - strToDate(useTime).getTime()) <= SAME_TIME
  return taxis.filter((taxi) => {
    const state = shownState(taxi)
    const isComing = ['finding', 'booked'].includes(phaseOf(state)) || isPickingUp(state.status)
    const { detail } = taxi
    return isComing && state.orderType === orderType && detail && isNear(detail.useTime) && !knownOrder(detail.orderId)
  })
}

/** Finds the order in doubt. Gives nothing if it never arrived, and fails if nobody can tell. */
export async function findDoubtful(): Promise<LiveryOrder | undefined> {
  if (!isInDoubt()) return
  const { request, at } = doubt()!
  const begin = Date.now()
  const ask: Ask = (call) => inTime(call, { isQuiet: true, patience: patienceNow(patienceAt(Date.now() - begin)) })
  for (;;) {
    const asked = Date.now()
    const order = await findRecord(request, at, ask)
    const pause = nextLook({ age: asked - at, looked: asked - begin })
    if (order || pause === undefined) return order
    await wait(pause)
  }
}
