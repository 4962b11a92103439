import type { Id } from '@/common/api/call'
import { queryUnfinishOrderList } from '@/common/api/order'
import {
  type LiveryOrder,
  type LiveryOrderRequest,
  type NewLiveryOrder,
  liveryOrder,
  reservationSubmit,
} from '@/common/api/taxi'
import { isUnanswered } from '@/common/request'
import { storedToken } from '@/common/token'
import type { Ask } from '@/common/use/usePolling'
import { orderLock } from '@/features/order/orderLock'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { type Wanted, isSameOrder } from './sameOrder'
import { quietly } from './successor'

/*
 * A taxi order is in doubt from its sending until the back end refuses it or the passenger is led to its ride: its
 * answer may be lost, or the app be closed before it comes. The storage keeps it for all pages. A sign-out forgets it.
 */
const DOUBT = 'doubtfulOrder'
/** Orders to which the passenger was led. Two taxis for one way may be wanted: none of these is the one in doubt. */
const KNOWN = 'knownOrders'
const MOST_KNOWN = 50

export const taxiOrders = orderLock()

const doubtfulOrder = () => getStorage<LiveryOrderRequest>(DOUBT)
const knownOrders = () => getStorage<string[]>(KNOWN) ?? []
const isKnown = (orderId?: Id) => knownOrders().includes(String(orderId))
export const isInDoubt = () => doubtfulOrder() !== undefined

function know(orderId: Id) {
  if (!isKnown(orderId)) setStorage(KNOWN, [...knownOrders(), String(orderId)].slice(-MOST_KNOWN))
}

/** The passenger is led to the order. Its request can be sent anew when no car is found. */
export function endDoubt(orderId: Id) {
  const request = doubtfulOrder()
  if (request) setStorage('updateOrderReload', request)
  removeStorage(DOUBT)
  know(orderId)
}

/** The passenger sees an order that is under way, however they came to it. */
export function noteSeen(order: LiveryOrder) {
  const request = doubtfulOrder()
  if (isKnown(order.orderId)) return
  if (request && isSameOrder(order, request)) endDoubt(order.orderId)
  else know(order.orderId)
}

/** Only the back end's own refusal ends the doubt. A late one says nothing of the next passenger's order. */
export async function submitOrder(request: LiveryOrderRequest) {
  const token = storedToken()
  const endRefused = () => storedToken() === token && removeStorage(DOUBT)
  setStorage(DOUBT, request)
  try {
    const answer = await reservationSubmit(request)
    if (answer.code !== 200) endRefused()
    return answer
  } catch (failure) {
    if (!isUnanswered(failure)) endRefused()
    throw failure
  }
}

/** An order that the back end refuses to show isn't the wanted one; without an answer nobody knows. */
async function orderUnlessRefused(id: Id) {
  try {
    return (await liveryOrder({ id })).data
  } catch (failure) {
    if (isUnanswered(failure)) throw failure
  }
}

/** The unfinished order that is the wanted one. */
export async function findOrder(wanted: Wanted, ask: Ask): Promise<NewLiveryOrder | undefined> {
  const { rows } = await ask(() => queryUnfinishOrderList({ searchType: 1 }))
  for (const { orderType, orderId, detail } of rows ?? []) {
    if (!detail || Number(orderType) !== Number(wanted.orderType) || isKnown(orderId)) continue
    const data = await ask(() => orderUnlessRefused(detail.id))
    if (data && isSameOrder(data, wanted))
      return { liveryId: data.id, orderId: data.orderId, telecallOrderNo: data.telecallOrderNo }
  }
}

export async function findDoubtful() {
  const request = doubtfulOrder()
  return request && findOrder(request, quietly)
}
