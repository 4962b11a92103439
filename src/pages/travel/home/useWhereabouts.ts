import { ref } from 'vue'
import { checkLocationPermission, judgeAppLocation } from '@/common/util/location'
import { ASKED_KEY } from '@/features/travel/map/useLocating'
import type { Travel } from '@/features/travel/useTravel'
import { getStorage, setStorage } from '@/platform/storage'
import { onLoad, onShow } from '@/shell/lifecycle'

/** Keeps the pin at the passenger's position, unless a place was just chosen on another page. */
export function useWhereabouts({ locating, places }: Travel) {
  /** The map and the pin's first name are there, or take long, so the rest of the page may load. */
  const isSettled = ref(false)
  let isFirst = true

  /** Finds the first place. Only the app's first start asks for the permission. */
  async function findStart() {
    if (!getStorage(ASKED_KEY) || (await checkLocationPermission())) await locating.goOrigin(false)
  }

  onLoad(async () => {
    await locating.settle(findStart())
    isSettled.value = true
  })

  onShow(async () => {
    const wasChoosing = places.takeChosenPlaces()
    const isReturn = !isFirst
    isFirst = false
    if (!isReturn) return
    const isAllowed = await checkLocationPermission()
    setStorage(ASKED_KEY, isAllowed ? 'authorized' : 'denied')
    if (!wasChoosing && judgeAppLocation()) void locating.goOrigin(false)
  })

  return { isSettled }
}
