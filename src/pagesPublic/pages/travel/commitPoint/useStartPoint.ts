import { ref } from 'vue'
import { useDelay } from '@/common/time/useDelay'
import { isPlace, readPlace } from '@/features/travel/bookingPages'
import { nameOfPoint } from '@/features/travel/map/areas'
import type { PickupPointInfo, SiteResult } from '@/features/travel/records'
import { STREET_SCALE } from '@/features/travel/state'
import type { Travel } from '@/features/travel/useTravel'
import { onLoad } from '@/shell/lifecycle'

const LOCK = 1000

/** The recommended point at which the opener's pin stood. */
function storedPoint(info: PickupPointInfo | undefined, adCode?: string): SiteResult | undefined {
  const location = { lat: info?.gcjLatitude, lng: info?.gcjLongitude }
  if (!info || !isPlace(location)) return undefined
  const title = nameOfPoint(info)
  return { title, address: title, adCode: adCode || info.addressDetails.result.adCode, scope: true, location }
}

/**
 * Puts the pin at the place where the choice begins. Until the areas have loaded, they may still move the pin, so the
 * map takes no touches.
 */
export function useStartPoint({ areas, locating, map, pin, places }: Travel, info: PickupPointInfo | undefined) {
  const delay = useDelay()
  const isLocked = ref(false)

  onLoad(async ({ fromLocat, adCode }: { fromLocat?: string; adCode?: string }) => {
    const [place, point] = [readPlace(fromLocat), storedPoint(info, adCode)]
    if (!place && !point) return locating.goOrigin(false)
    isLocked.value = true
    locating.isShowAuto.value = false
    map.scale = STREET_SCALE
    await (place ? pin.pinExactlyTo(place) : places.adoptPickup(point!))
    if (await areas.areasAreRead()) await delay(LOCK)
    isLocked.value = false
  })

  return isLocked
}
