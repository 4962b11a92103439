import type { AdvertQuery } from '@/common/api/notice'
import { type RideInfo, isOnTheRoad, isPickingUp, panelOf, phaseOf } from '@/features/ride/states'

export const advertListParams = ({ lon, lat, toLon, toLat }: RideInfo): AdvertQuery => ({
  startLongitude: lon,
  startLatitude: lat,
  endLongitude: toLon,
  endLatitude: toLat,
})

/** The operator's name for the advert place of a ride's state; an order that no driver ever took ends without one. */
export function adPageOf(info: RideInfo): string | undefined {
  if (panelOf(info) === 'orderCancel') return undefined
  if (['finding', 'booked'].includes(phaseOf(info))) return 'call_doing'
  if (isPickingUp(info.status)) return 'call_receive'
  return isOnTheRoad(info.status) ? 'call_onway' : 'call'
}
