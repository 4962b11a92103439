import type { AdvertQuery } from '@/common/api/advert'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { type RideInfo, isPickingUp, panelOf, phaseOf } from '@/features/ride/states'

export const advertListParams = ({ lon, lat, toLon, toLat }: RideInfo): AdvertQuery => ({
  startLongitude: lon,
  startLatitude: lat,
  endLongitude: toLon,
  endLatitude: toLat,
})

/** The operator's name for the adverts of a ride's state. A cancelled order that never had a driver has none. */
export function adPageOf(info: RideInfo): string | undefined {
  if (panelOf(info) === 'orderCancel') return undefined
  if (['finding', 'booked'].includes(phaseOf(info))) return 'call_doing'
  if (isPickingUp(info.status)) return 'call_receive'
  return info.status === ORDER_STATUS.underway ? 'call_onway' : 'call'
}
