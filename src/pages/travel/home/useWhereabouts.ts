import { ref } from 'vue'
import type { Travel } from '@/common/use/travel/useTravel'
import { useDelay } from '@/common/use/useDelay'
import { checkLocationPermission, judgeAppLocation } from '@/common/util/device'
import { getStorage, setStorage } from '@/platform/storage'
import { onLoad, onShow } from '@/shell/lifecycle'

/** What the passenger has answered to the question for the phone's place; absent until the second show. */
const ANSWER_KEY = 'quvano_app_location_auth'
/** Milliseconds. */
const PATIENCE = 2000

/** Keeps the pin where the passenger is, unless a place was just chosen on another page. */
export function useWhereabouts({ goOrigin, lastLocation, takeChosenPlaces }: Travel) {
  const delay = useDelay()
  /** The pin has its first name, or takes long: the rest of the page may come. */
  const isSettled = ref(false)
  let isFirst = true

  /** The first start asks; later ones don't ask in vain. */
  async function findStart() {
    if (!getStorage(ANSWER_KEY) || (await checkLocationPermission())) await goOrigin(false)
  }

  onLoad(async () => {
    await Promise.race([findStart(), delay(PATIENCE)])
    isSettled.value = true
  })

  onShow(async () => {
    const wasChoosing = takeChosenPlaces()
    const isReturn = !isFirst
    isFirst = false
    if (!isReturn) return
    const isAllowed = await checkLocationPermission()
    setStorage(ANSWER_KEY, isAllowed ? 'authorized' : 'denied')
    if (!wasChoosing && judgeAppLocation() && !lastLocation.back) void goOrigin(false)
  })

  return { isSettled }
}
