import { type InjectionKey, inject, provide } from 'vue'
import { keepAsking } from '@/common/loading/keepAsking'
import { setStorage } from '@/platform/storage'
import { dialog } from '@/shell/dialog'
import { onLoad } from '@/shell/lifecycle'
import { homePath } from '@/shell/routes'
import { useAreas } from './map/useAreas'
import { useLocating } from './map/useLocating'
import { usePin } from './map/usePin'
import { usePlaceTips } from './map/usePlaceTips'
import { useServiceRegions } from './map/useServiceRegions'
import { useTaxis } from './map/useTaxis'
import { useCalling } from './order/useCalling'
import { useNotices } from './order/useNotices'
import { type ReminderRule, useOrderReminder } from './order/useOrderReminder'
import { useRideTabs } from './order/useRideTabs'
import { useStopCall } from './order/useStopCall'
import { useChosenPlaces } from './places/useChosenPlaces'
import { CITY_SCALE, STREET_SCALE, type TravelOptions, createTravelState } from './state'

export type Travel = ReturnType<typeof createTravel>
const travelKey: InjectionKey<Travel> = Symbol('travel')

function createTravel(options: TravelOptions & ReminderRule) {
  const state = createTravelState(options)
  const { addressDetails, map } = state
  const notices = useNotices()
  const { showNoticeModal } = notices
  const regions = useServiceRegions()
  const stop = useStopCall()
  const orders = useOrderReminder(options)

  const pin = usePin(state, (place) => {
    addressDetails.value = { ...addressDetails.value, result: { ...place, scope: regions.checkAdCode(place.adCode) } }
    showPickup()
  })
  const locating = useLocating(state, pin)
  const areas = useAreas(state, pin)
  const taxis = useTaxis(state, pin, areas)
  /** Whether a dialog is open. Windows that the passenger hasn't asked for then have to wait. */
  const hasDialog = () =>
    state.page.windows.some((window) => window.isWanted.value) ||
    [dialog.value, locating.locationSetting.show, orders.modalvisible.value, orders.modalvisibles.value].some(Boolean)
  const tips = usePlaceTips(state, pin, showNoticeModal, hasDialog)

  /** The steps that follow a new pick-up. */
  function showPickup() {
    setStorage('mapAddress', JSON.stringify(addressDetails.value))
    // Without a first position the map has shown the whole city, so it now moves nearer.
    if (map.scale === CITY_SCALE) map.scale = STREET_SCALE
    taxis.checkBeforeQueryEmpty()
    void tips.getStartAddressTip(addressDetails.value.result.title)
  }

  const tabs = useRideTabs(state, { pin, taxis, showNoticeModal })
  const { goCar } = useCalling(state, { areas, stop, orders })
  const places = useChosenPlaces(state, { pin, areas, stop, showNoticeModal, showPickup, goCar })

  onLoad(() => {
    if (options.locates === false) return
    locating.beginLocating()
    const isHome = state.page.path === homePath
    if (isHome || regions.adCodeArray.value.length === 0)
      void keepAsking(regions.getDeployedAdminList, () => !state.page.isClosed)
    state.store.getConfig().catch(() => {})
  })

  return { ...state, pin, locating, areas, taxis, tips, stop, orders, tabs, places, notices, hasDialog, goCar }
}

/**
 * The taxi map: the pin and the name of its place, areas and pick-up points, empty taxis, and the way to a booking. The
 * page calls this, and the components of components/travel find it by themselves.
 *
 *     const { locating } = useTravel({ pageFrom: 'MACAO' })
 *     onLoad(() => locating.goOrigin(false))
 *
 * `stop` is that of immediate calls. A page that orders the ride itself asks `useBookingStop` instead.
 */
export function useTravel(options: { locates: false }): Omit<Travel, 'stop'>
export function useTravel(options?: TravelOptions & ReminderRule): Travel
export function useTravel(options: TravelOptions & ReminderRule = {}): Travel {
  const travel = createTravel(options)
  provide(travelKey, travel)
  return travel
}

/** The taxi map of the page that holds the calling component. */
export function useTravelHere(): Travel {
  const travel = inject(travelKey, null)
  if (!travel) throw new Error('This component belongs into a page with a taxi map.')
  return travel
}
