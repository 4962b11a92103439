import type { Id, Value } from '@/common/api/call'
import { type TaxiOrderListItem, orderList } from '@/common/api/order'
import { type LiveryOrder, type LiveryOrderRequest, type NewLiveryOrder, reservationSubmit } from '@/common/api/taxi'
import { inTime } from '@/common/loading/inTime'
import type { Ask } from '@/common/loading/usePolling'
import { isUnanswered } from '@/common/request'
import { strToDate } from '@/common/time/date'
import { wait } from '@/common/time/wait'
import { storedToken } from '@/common/token'
import { orderLock } from '@/features/placing/orderLock'
import { NO_ORDER } from '@/features/placing/ordersOf'
import { getStorage, readAnew, removeStorage, setStorage, type StoredKey } from '@/platform/storage'
import { KIND } from './kinds'
import { awaitTaxi } from './served'
import { isPickingUp, phaseOf, shownState } from './states'

/*
 * A taxi order is in doubt from its sending until the back end refuses it or the passenger sees its ride: the answer
 * may get lost, or the app may be closed before it comes. The order is stored for all pages, until the sign-out.
 *
 * The phone also notes the id of each taxi of which the passenger knows. So a taxi on its way that it doesn't know is the
 * one whose answer was lost, or another phone has called it.
 */
const DOUBT = 'doubtfulOrder'
/** `at` is the time at which the order was sent. A good answer adds the `orderId`. */
type Doubt = { request: LiveryOrderRequest; at: number; orderId?: Id }
/** The orders of which the passenger knows, with the requests by which they can be sent again. */
const KNOWN = 'knownOrders'
type Known = { orderId: string; request?: LiveryOrderRequest }
const MOST_KNOWN = 50
/** Milliseconds. Two bookings for times that are no further apart may be for the same ride. */
const SAME_TIME = 2 * 3_600_000
/** Milliseconds after which the app stops looking for an order. By then its search has found a taxi or has ended. */
const SEARCH_ENDS = 30 * 60_000
/** Milliseconds within which an order that was sent appears in the back end's list, or never. */
const LISTED_WITHIN = 10_000
const NEXT_LOOK = 2000
const NEWEST = { searchType: 1, pageNum: 1, pageSize: 10 }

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

type Order = { orderId: Id; orderType?: Value; address?: string }
/** Whether an order may be the one that a request has asked for. */
const isFor = ({ orderType, address }: Order, request: LiveryOrderRequest) =>
  Number(orderType) === request.orderType && address === request.address

const knownOrders = () => getStorage<Known[]>(KNOWN) ?? []
const knownOrder = (id?: Id) => knownOrders().find(({ orderId }) => orderId === String(id))

/** Another tab of the browser may have sent an order, or shown one. */
const readOtherTabs = () => ([DOUBT, KNOWN] as const).forEach(readAnew)

/** Whether an order is in doubt, or one like this. */
export function isInDoubt(order?: Order): boolean {
  readOtherTabs()
  const last = doubt()
  return last !== undefined && (!order || isFor(order, last.request))
}

/** Whether the order in doubt may still arrive. One that lies ahead was sent before the phone's clock was set back. */
export const mayArrive = (sentAt = doubt()?.at ?? 0) => Math.abs(Date.now() - sentAt) < LISTED_WITHIN

/** Notes an order that the passenger sees, or was told of. Its doubt ends. */
export function noteTold(order: Order) {
  readOtherTabs()
  const orderId = String(order.orderId)
  const last = doubt()
  const known = knownOrder(orderId)
  const isLast = last && (last.orderId ? String(last.orderId) === orderId : !known && isFor(order, last.request))
  if (isLast) {
    setStorage('updateOrderReload', last.request)
    removeStorage(DOUBT)
  }
  const request = isLast ? last.request : known?.request
  const others = knownOrders().filter((other) => other.orderId !== orderId)
  setStorage(KNOWN, [...others, { orderId, request }].slice(-MOST_KNOWN))
}

/** The request by which an order was sent. Without a note under its id, it can only be the last one. */
export function requestOf(order: LiveryOrder): LiveryOrderRequest | undefined {
  const last = getStorage<LiveryOrderRequest>('updateOrderReload')
  return knownOrder(order.orderId)?.request ?? (last?.adCode && isFor(order, last) ? last : undefined)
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
    return data
  } catch (failure) {
    if (!isUnanswered(failure)) note(earlier)
    throw failure
  }
}

/** The passenger's newest taxis, from whichever phone they were called. */
export async function newestTaxis(): Promise<TaxiOrderListItem[]> {
  const { rows } = await orderList(NEWEST)
  return (rows ?? []) as TaxiOrderListItem[]
}

/**
 * Finds the taxis that will come for a ride like the wanted one and of which the passenger doesn't know. It counts what
 * `isInDoubt` has read when the press began: two tabs may look for the same taxi, and the first one to find it tells of it.
 */
export function unknownTaxis(taxis: TaxiOrderListItem[], { orderType, useTime }: LiveryOrderRequest) {
  const isNear = (other?: string) =>
    orderType === KIND.now || Math.abs(strToDate(other).getTime() - strToDate(useTime).getTime()) <= SAME_TIME
  return taxis.filter((taxi) => {
    const state = shownState(taxi)
    const isComing = ['finding', 'booked'].includes(phaseOf(state)) || isPickingUp(state.status)
    const { detail } = taxi
    return isComing && state.orderType === orderType && detail && isNear(detail.useTime) && !knownOrder(detail.orderId)
  })
}

/** Looks once for the order in doubt. */
export async function findLost(ask: Ask, sent = doubt()): Promise<TaxiOrderListItem | undefined> {
  const taxis = sent ? unknownTaxis(await ask(newestTaxis), sent.request) : []
  return taxis.find(({ orderType, detail }) => isFor({ ...detail, orderType }, sent!.request))
}

/**
 * Finds the order in doubt, with the request by which it was sent. Gives nothing if it never arrived, and fails if nobody
 * can tell.
 */
export async function findDoubtful() {
  const sent = isInDoubt() && doubt()
  while (sent) {
    const isLastLook = !mayArrive(sent.at)
    const taxi = await findLost((call) => inTime(call, { isQuiet: true }), sent)
    if (taxi) {
      // A sign-out, or another tab that has told of the taxi, has ended the doubt.
      if (isInDoubt()) setStorage(DOUBT, { ...sent, orderId: taxi.detail.orderId })
      return { taxi, request: sent.request }
    }
    if (isLastLook) return
    await wait(NEXT_LOOK)
  }
}

export const idsOf = ({ detail }: TaxiOrderListItem): NewLiveryOrder => ({
  liveryId: detail.id,
  orderId: detail.orderId,
  telecallOrderNo: detail.telecallOrderNo,
})
