import { queryUnfinishOrderList } from '@/common/api/order'
import { type LiveryOrder, type LiveryOrderRequest, liveryOrder } from '@/common/api/taxi'
import type { Ask } from '@/common/use/usePolling'
import { KIND } from './kinds'
import type { CallDetailsInfo } from './link'

const DEGREES = ['lat', 'lon', 'toLat', 'toLon'] as const
/** About a metre: the back end may round what it was sent. */
const ROUNDING = 0.00001

const isSameWay = (order: LiveryOrder, other: Partial<LiveryOrder | LiveryOrderRequest>) =>
  Number(other.orderType) === order.orderType &&
  DEGREES.every((name) => Math.abs(Number(other[name]) - Number(order[name])) <= ROUNDING)

const isRequestOf = (order: LiveryOrder, stored: Partial<LiveryOrderRequest>): stored is LiveryOrderRequest =>
  Boolean(stored.adCode) && isSameWay(order, stored)

/** The request that orders the same ride anew; nothing unless the one that was stored last is this ride's. */
export function requestAgain(order: LiveryOrder, stored?: Partial<LiveryOrderRequest>): LiveryOrderRequest | undefined {
  if (!stored || !isRequestOf(order, stored)) return
  const { address, lat, lon, orderType, toAddress, toLat, toLon, useTime, liveryInfo } = order
  const { carKindId, isGroupOrder, groupId, peopleNum } = liveryInfo
  const { isCallOther, passengerAreaCode, passengerPhone, passengerName } = liveryInfo
  const rider = { isCallOther, passengerAreaCode, passengerPhone, passengerName }
  return {
    ...stored,
    ...{ address, lat, lon, orderType, toAddress, toLat, toLon },
    ...(orderType === KIND.booked && { useTime }),
    infoParam: { carKindId, isGroupOrder, groupId, peopleNum, ...rider },
  }
}

/** The unfinished order that has taken a cancelled one's place: a later one for the same way. */
export async function findResubmitted(cancelled: LiveryOrder, ask: Ask): Promise<CallDetailsInfo | undefined> {
  const { rows } = await ask(() => queryUnfinishOrderList({ searchType: 1 }))
  for (const { orderType, detail } of rows ?? []) {
    if (!detail || Number(orderType) !== cancelled.orderType || String(detail.id) === String(cancelled.id)) continue
    const { data } = await ask(() => liveryOrder({ id: detail.id }))
    if (data && isSameWay(cancelled, data) && data.createTime > cancelled.createTime)
      return { liveryId: data.id, orderId: data.orderId, telecallOrderNo: data.telecallOrderNo }
  }
}
