/*
 * Asks for the phone's location, moves the map there at street scale and has the pin's place
 * named. beginLocating sets the first text and, without permission, starts a poll that calls
 * goOrigin once permission is there. The ticket taken before the wait keeps a late location from
 * pulling the pin away from a newer choice.
 */
import { reactive, ref } from 'vue'
import { useDelay } from '@/common/use/useDelay'
import { usePolling } from '@/common/use/usePolling'
import { getAppLocation, judgeAppLocation } from '@/common/util/location'
import { getStorage } from '@/platform/storage'
import { systemInfo } from '@/platform/system'
import { AIRPORT_TAB, STREET_SCALE, type TravelState, WAITING } from './state'
import type { useAddressText, usePin } from './usePin'

/** Written by the home tab once the passenger has been asked. */
const ASKED_KEY = 'quvano_app_location_auth'
const SECOND = 1000

/** Brings the pin to where the phone is. */
export function useLocating(state: TravelState, text: ReturnType<typeof useAddressText>, { mapGeocode }: ReturnType<typeof usePin>) {
  const { flightAddress, moveMap, shownAddress, tabIndex, turns } = state
  const { checkShowAddress, isLoadLocation, openLocation } = text
  const delay = useDelay()
  /** Android asks without saying what for: so the page does. */
  const isShowAuto = ref(false)
  const locationSetting = reactive({ show: false })

  const isAndroid = () => systemInfo().platform === 'android'

  async function goOrigin(showFailure = true): Promise<void> {
    const isCurrent = turns.ticket()
    const answer = await getAppLocation()
    isShowAuto.value = false
    openLocation.value = answer.code === 1
    if (answer.code !== 1) {
      // The poll passes false, so that a failure nobody asked about opens no settings prompt.
      if (showFailure) locationSetting.show = true
      await delay(SECOND)
      isLoadLocation.value = false
      return
    }
    // Meanwhile the passenger has chosen another place.
    if (!isCurrent()) return
    const { longitude: lng, latitude: lat } = answer.data
    // While isLoadLocation is true, the pin ignores the end of the app's own moves, so the name
    // has to be asked for explicitly afterwards.
    moveMap({ lng, lat }, STREET_SCALE)
    await mapGeocode(lng, lat)
  }

  function clickOrigin() {
    if (tabIndex.value === AIRPORT_TAB) {
      // On this tab the button leads back to the airport; the phone isn't asked.
      moveMap(flightAddress.value.result.location)
      checkShowAddress()
      return
    }
    if (isAndroid() && !judgeAppLocation()) isShowAuto.value = true
    void goOrigin()
  }

  /** The phone doesn't tell when its owner has allowed it. */
  const permissionPoll = usePolling(
    async () => {
      if (!judgeAppLocation()) return true
      // If a press on the button has located the phone in the meantime, openLocation is already
      // true and nothing is asked twice.
      if (!openLocation.value) void goOrigin(false)
      return false
    },
    { interval: SECOND },
  )

  function beginLocating() {
    isShowAuto.value = isAndroid() && !getStorage(ASKED_KEY)
    // Set before the text is chosen, which depends on it. With permission this only shows the
    // waiting text; the locating itself is left to goOrigin.
    openLocation.value = judgeAppLocation()
    if (!openLocation.value) permissionPoll.start({ isLater: true })
    shownAddress.value = openLocation.value ? WAITING.locating : WAITING.unknown
  }

  return { isShowAuto, locationSetting, goOrigin, clickOrigin, beginLocating }
}
