import { ref } from 'vue'
import { useDelay } from '@/common/time/useDelay'
import { isSite, readPlace } from '@/features/travel/bookingPages'
import type { Booking } from '@/features/travel/records'
import { STREET_SCALE } from '@/features/travel/state'
import type { Travel } from '@/features/travel/useTravel'
import { onLoad } from '@/shell/lifecycle'

const LOCK = 1000

/**
 * Puts the pin at the place where the choice begins. Until the areas have loaded, they may still move the pin, so the
 * map takes no touches.
 */
export function useStartPoint({ areas, locating, map, pin, places }: Travel, ride: Booking | undefined) {
  const delay = useDelay()
  const isLocked = ref(false)

  onLoad(async ({ fromLocat }: { fromLocat?: string }) => {
    const phone = readPlace(fromLocat)
    // Only the search names the phone's place. Other pages open the points around their pick-up.
    const pickup = fromLocat === undefined ? ride?.addressDetails.result : undefined
    if (!phone && !isSite(pickup)) return locating.goOrigin(false)
    isLocked.value = true
    locating.isShowAuto.value = false
    map.scale = STREET_SCALE
    await (phone ? pin.pinExactlyTo(phone) : places.adoptPickup(pickup!))
    if (await areas.areasAreRead()) await delay(LOCK)
    isLocked.value = false
  })

  return isLocked
}
