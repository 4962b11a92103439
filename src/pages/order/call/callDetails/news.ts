import { ORDER_STATUS_ARRAY } from '@/common/const/order'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { getArrayText } from '@/common/text/text'
import { KIND } from '@/features/ride/kinds'
import { type RideInfo, isOnTheRoad } from '@/features/ride/states'
import { t } from '@/locale'

/** The text for a screen reader when the ride changes: its state, the driver's arrival and the plate. */
export function newsOf(info: RideInfo, hasArrived: boolean): string {
  const state = getArrayText(ORDER_STATUS_ARRAY, info.status)
  // Before that, the dispatch may name cars that won't come.
  const showsPlate = isOnTheRoad(info.status) || (info.status === ORDER_STATUS.orderSent && info.orderType !== KIND.now)
  return [
    state && t(state),
    hasArrived && t('order.call_callDetails.popup.driverArrived'),
    showsPlate && info.carNumber,
  ]
    .filter(Boolean)
    .join(', ')
}
