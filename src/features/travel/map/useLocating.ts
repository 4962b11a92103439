import { reactive, ref, watch } from 'vue'
import { usePolling } from '@/common/loading/usePolling'
import { getAppLocation, judgeAppLocation } from '@/common/phone/location'
import { alert } from '@/common/showing/toast'
import { useDelay } from '@/common/time/useDelay'
import { learnOfTaxis } from '@/features/ride/served'
import { t } from '@/locale'
import { getStorage } from '@/platform/storage'
import { systemInfo } from '@/platform/system'
import { has } from '@/platform/unavailable'
import { prepareScreen } from '@/shell/navigation'
import { BOOKING_PAGES } from '../bookingPages'
import { hasLeft, isVague, whereaboutsOf } from '../places/pickupRules'
import { STREET_SCALE, type TravelState, WAITING } from '../state'
import type { Pin } from './usePin'

/** The storage key by which the home tab notes that the passenger was asked for the position. */
export const ASKED_KEY = 'quvano_app_location_auth'
const SECOND = 1000
const PATIENCE = 2000

/** Brings the pin to the phone's position. */
export function useLocating(
  { addressDetails, airport, isAtAirport, mapView, waiting }: TravelState,
  { isHeld, newestWish, pinTo, release }: Pin,
) {
  const delay = useDelay()
  /** Android's question doesn't say why the app asks, so the page does. */
  const isShowAuto = ref(false)
  const locationSetting = reactive({ show: false })
  let openLocation = false

  const isAndroid = () => systemInfo().platform === 'android'

  function tellFailure() {
    if (has('settings')) locationSetting.show = true
    else alert(t(WAITING.unknown))
  }

  async function goOrigin(showFailure = true): Promise<void> {
    const isNewest = newestWish()
    const answer = await getAppLocation()
    isShowAuto.value = false
    openLocation = answer.code === 1
    if (answer.code !== 1) return void (showFailure && tellFailure())
    if (!isNewest()) return
    const { longitude: lng, latitude: lat, accuracy } = answer.data
    const found = { lat, lng, accuracy, at: Date.now() }
    const { title, location } = addressDetails.value.result
    // A vague position is better than none, or than a place that the phone has left.
    if (!isVague(found) || !title || hasLeft(location, found))
      return pinTo({ lng, lat }, STREET_SCALE, { at: found.at, phone: whereaboutsOf(found) })
    if (showFailure) alert(t(WAITING.unknown))
  }

  /** Brings the pin to the phone if it isn't where the passenger has just chosen. Never asks for the permission. */
  async function follow(): Promise<void> {
    const learnt = learnOfTaxis()
    // The passenger may have left the chosen place with a taxi.
    if (isHeld()) await learnt
    if (isHeld()) return
    release()
    if (judgeAppLocation()) await goOrigin(false)
  }

  function clickOrigin() {
    if (isAtAirport.value) return mapView.value?.moveTo(airport.value)
    if (isAndroid() && !judgeAppLocation()) isShowAuto.value = true
    void goOrigin()
  }

  /** The phone doesn't report when the passenger allows the position, so this asks again and again. */
  const permissionPoll = usePolling(
    async () => {
      if (!judgeAppLocation()) return true
      if (!openLocation) void follow()
      return false
    },
    { interval: SECOND },
  )

  function beginLocating() {
    openLocation = judgeAppLocation()
    isShowAuto.value = isAndroid() && !openLocation && !getStorage(ASKED_KEY)
    if (!openLocation) permissionPoll.start({ isLater: true })
    waiting.value = openLocation ? WAITING.locating : WAITING.unknown
  }

  const mapStands = new Promise<void>((resolve) => watch(mapView, () => resolve(), { once: true }))

  /**
   * Holds back everything else that a page loads until the map and the pin's first name are there, but not for ever.
   */
  async function settle(start: Promise<void>) {
    await Promise.race([Promise.allSettled([start, mapStands]), delay(PATIENCE)])
    prepareScreen(BOOKING_PAGES.search)
  }

  return { settle, isShowAuto, locationSetting, goOrigin, follow, clickOrigin, beginLocating }
}
