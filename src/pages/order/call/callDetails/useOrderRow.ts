import { watch } from 'vue'
import type { TaxiOrderListItem } from '@/common/api/order'
import { tellRow } from '@/features/order/rowChanges'
import type { RideInfo } from '@/features/ride/states'
import { useRideHere } from '@/features/ride/useRide'

function rowOf(ride: RideInfo) {
  const { id, orderId, telecallOrderNo, useTime, address, toAddress = '', isOpenGetOffAddress = 0 } = ride
  const isCallOther = Number(ride.liveryInfo.isCallOther)
  return {
    status: ride.status,
    amount: ride.amount ?? ride.orderAmount,
    orderEvaluation: ride.orderEvaluation,
    detail: { id, orderId, telecallOrderNo, useTime, address, toAddress, isOpenGetOffAddress, isCallOther },
  } satisfies Partial<TaxiOrderListItem>
}

/** Keeps the ride's row in the order lists up to date, also when the ride goes on as another order. */
export function useOrderRow() {
  const { record, shareInfo } = useRideHere().order
  const { liveryId, historyOrder } = shareInfo.value
  // Old rides have a list of their own, which loads anew by itself.
  if (Number(historyOrder)) return
  watch(record, (ride, before) => ride && tellRow({ listType: 'taxi', id: before?.id ?? liveryId!, ...rowOf(ride) }))
}
