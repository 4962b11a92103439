import type { LiveryOrder, LiveryOrderRequest } from '@/common/api/taxi'
import { KIND } from './kinds'

/** Leaves out the fields that the back end has sent empty. */
const toldOf = <Fields extends object>(fields: Fields) =>
  Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== undefined && value !== null && value !== ''),
  ) as Partial<Fields>

/**
 * The request that orders the same ride again: the original request, updated with what the order's record tells now.
 */
export function requestAgain(order: LiveryOrder, sent: LiveryOrderRequest): LiveryOrderRequest {
  const { address, lat, lon, orderType, toAddress, toLat, toLon, useTime, liveryInfo } = order
  const { carKindId, isGroupOrder, groupId, peopleNum } = liveryInfo
  const { isCallOther, passengerAreaCode, passengerPhone, passengerName } = liveryInfo
  const rider = { isCallOther, passengerAreaCode, passengerPhone, passengerName }
  return {
    ...sent,
    ...toldOf({ address, lat, lon, orderType, toAddress, toLat, toLon }),
    ...(orderType === KIND.booked && { useTime }),
    infoParam: { ...sent.infoParam, ...toldOf({ carKindId, isGroupOrder, groupId, peopleNum, ...rider }) },
  }
}
