import type { LiveryOrder, LiveryOrderRequest } from '@/common/api/taxi'

const DEGREES = ['lat', 'lon', 'toLat', 'toLon'] as const
/** About a metre: the back end may round what it was sent. */
const ROUNDING = 0.00001

function isRequestOf(order: LiveryOrder, stored: Partial<LiveryOrderRequest>): stored is LiveryOrderRequest {
  return (
    Boolean(stored.adCode) &&
    Number(stored.orderType) === order.orderType &&
    DEGREES.every((name) => Math.abs(Number(stored[name]) - Number(order[name])) <= ROUNDING)
  )
}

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
    ...(orderType === 2 && { useTime }),
    infoParam: { carKindId, isGroupOrder, groupId, peopleNum, ...rider },
  }
}
