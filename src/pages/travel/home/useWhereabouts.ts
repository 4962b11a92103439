import { ref } from 'vue'
import { onReturn } from '@/common/loading/onReturn'
import { checkLocationPermission } from '@/common/phone/location'
import { ASKED_KEY } from '@/features/travel/map/useLocating'
import type { Travel } from '@/features/travel/useTravel'
import { getStorage, setStorage } from '@/platform/storage'
import { onLoad, onShow } from '@/shell/lifecycle'

/** Keeps the pin at the passenger's position, unless the passenger has chosen another place a short time ago. */
export function useWhereabouts({ locating, places }: Travel) {
  /** The map and the pin's first name are there, or take long, so the rest of the page may load. */
  const isSettled = ref(false)

  /** Finds the first place. Only the app's first start asks for the permission. */
  async function findStart() {
    if (!getStorage(ASKED_KEY) || (await checkLocationPermission())) await locating.goOrigin(false)
  }

  onLoad(async () => {
    await locating.settle(findStart())
    isSettled.value = true
  })

  onShow(places.takeChosenPlaces)
  onReturn(async () => {
    const isAllowed = await checkLocationPermission()
    setStorage(ASKED_KEY, isAllowed ? 'authorized' : 'denied')
    void locating.follow()
  })

  return { isSettled }
}
