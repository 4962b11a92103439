/*
 * Switches between the kinds of rides and fetches the flight for an airport ride. A switch first
 * checks whether the airport is closed, then sets the tab, brings the map back to a known pick-up,
 * refreshes the text and finally has the taxis looked up for the new tab.
 */
import { computed } from 'vue'
import type { FlightInfo } from '@/common/api/taxi'
import { useDelay } from '@/common/use/useDelay'
import { getLanguageText } from '@/common/util/text'
import { navigateTo } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import type { NoticeType } from './records'
import { AIRPORT_TAB, type TravelState, WAITING } from './state'
import type { useAddressText } from './usePin'
import type { useTaxis } from './useTaxis'

const TO_LOOK_UP = 100

type Neighbours = { text: ReturnType<typeof useAddressText>; taxis: ReturnType<typeof useTaxis>; showNoticeModal: (text: string, type: NoticeType) => void }

/** The kinds of rides: now, booked, or from the airport. */
export function useRideTabs(state: TravelState, { text, taxis, showNoticeModal }: Neighbours) {
  const { addressDetails, fightParam, map, page, shownAddress, store, tabIndex } = state
  const delay = useDelay()

  const config = computed(() => {
    const { isEnableAirportCall, isCloseAirport } = store.config ?? {}
    // Both flags are compared as strings, so 1 and '1' count alike. Until the config has loaded,
    // the airport counts as closed.
    return {
      showFlight: String(isEnableAirportCall) === '1',
      isCloseAirport: !store.config || String(isCloseAirport) === '0',
      closeAirportMessage: getLanguageText(store.config, 'closeAirportMessageZhTw', 'closeAirportMessageZhCn', 'closeAirportMessageEn') || '',
    }
  })

  async function tabbarChange(tab: number) {
    const isAirport = tab === AIRPORT_TAB
    // Checked before tabIndex is set, so a refused switch leaves the passenger on the old tab.
    if (isAirport && config.value.isCloseAirport) {
      return showNoticeModal(config.value.closeAirportMessage, page.path === homePath ? 'flightIndex' : 'flightMacao')
    }
    tabIndex.value = tab
    if (shownAddress.value === WAITING.unknown) return
    const { scope, location, title } = addressDetails.value.result
    // A pin that still waits for its name stays where the passenger has put it.
    const isKnown = title !== '' && !map.moving
    // moveBack rather than moveMap: the pick-up already has its name, and the end of this move
    // shouldn't ask for it again.
    if (isKnown) state.moveBack(location)
    text.isLoadLocation.value = false
    text.checkShowAddress()
    await delay(TO_LOOK_UP)
    // The airport always counts as in scope. On the other tabs a named pick-up with scope false
    // clears the taxis and areas, and one without a name starts no look-up.
    if (isKnown || isAirport) taxis.checkBeforeQueryEmpty(isAirport || scope)
  }

  async function flight() {
    const { channel } = await navigateTo('/pages/travel/pickUp/flightInfo')
    channel.on<{ flight?: FlightInfo }>('flightUpdate', ({ flight: chosen }) => {
      // Coming back without a flight changes neither the tab nor the flight chosen earlier.
      if (!chosen) return
      tabIndex.value = AIRPORT_TAB
      fightParam.value = chosen
    })
  }

  return { config, tabbarChange, flight }
}
