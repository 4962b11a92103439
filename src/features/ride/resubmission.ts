import type { LiveryOrder, LiveryOrderRequest } from '@/common/api/taxi'
import { KIND } from './kinds'
import { isSameOrder } from './sameOrder'

const isRequestOf = (order: LiveryOrder, stored: Partial<LiveryOrderRequest>): stored is LiveryOrderRequest =>
  Boolean(stored.adCode) && isSameOrder(order, stored)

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
