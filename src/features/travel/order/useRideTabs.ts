import { computed } from 'vue'
import { getLanguageText } from '@/common/text/text'
import { useDelay } from '@/common/time/useDelay'
import { TAB } from '@/features/ride/kinds'
import { homePath } from '@/shell/routes'
import type { Pin } from '../map/usePin'
import type { Taxis } from '../map/useTaxis'
import type { ShowNotice } from '../records'
import type { TravelState } from '../state'
import { useFlightChoice } from '../time/useFlightChoice'

const TO_LOOK_UP = 100

type Needs = { pin: Pin; taxis: Taxis; showNoticeModal: ShowNotice }

/** The tabs for the kinds of rides: now, booked, or from the airport. */
export function useRideTabs(state: TravelState, { pin, taxis, showNoticeModal }: Needs) {
  const { addressDetails, fightParam, hasAddress, isAtAirport, page, store, tabIndex } = state
  const delay = useDelay()

  const config = computed(() => {
    const { isEnableAirportCall, isCloseAirport } = store.config ?? {}
    return {
      showFlight: String(isEnableAirportCall) === '1',
      isCloseAirport: !store.config || String(isCloseAirport) === '0',
      closeAirportMessage:
        getLanguageText(store.config, 'closeAirportMessageZhTw', 'closeAirportMessageZhCn', 'closeAirportMessageEn') ||
        '',
    }
  })

  async function tabbarChange(tab: number) {
    if (tab === TAB.airport && config.value.isCloseAirport) {
      return showNoticeModal(config.value.closeAirportMessage, page.path === homePath ? 'flightIndex' : 'flightMacao')
    }
    tabIndex.value = tab
    // A pin that still waits for its name stays at its place.
    if (hasAddress.value && !isAtAirport.value) pin.setPickup(addressDetails.value.result)
    await delay(TO_LOOK_UP)
    if (hasAddress.value) taxis.checkBeforeQueryEmpty()
  }

  const flight = useFlightChoice((chosen) => {
    tabIndex.value = TAB.airport
    fightParam.value = chosen
  })

  return { config, tabbarChange, flight }
}
