import { type InjectionKey, inject, provide } from 'vue'
import { setStorage } from '@/platform/storage'
import { onLoad } from '@/shell/lifecycle'
import { homePath } from '@/shell/routes'
import { type TravelOptions, createTravelState } from './state'
import { useAreas } from './useAreas'
import { useCalling } from './useCalling'
import { useChosenPlaces } from './useChosenPlaces'
import { useLocating } from './useLocating'
import { useNotices } from './useNotices'
import { type ReminderRule, useOrderReminder } from './useOrderReminder'
import { useAddressText, usePin } from './usePin'
import { useRideTabs } from './useRideTabs'
import { useServiceRegions } from './useServiceRegions'
import { useStopCall } from './useStopCall'
import { useStopPoints } from './useStopPoints'
import { useTaxis } from './useTaxis'

export type Travel = ReturnType<typeof createTravel>
const travelKey: InjectionKey<Travel> = Symbol('travel')

function createTravel(options: TravelOptions & ReminderRule) {
  const state = createTravelState(options)
  const { addressDetails } = state
  const { notice, showNoticeModal } = useNotices()
  const text = useAddressText(state)
  const areas = useAreas(state, text.checkShowAddress)
  const taxis = useTaxis(state, areas)
  const regions = useServiceRegions()
  const stopPoints = useStopPoints(state, showNoticeModal)
  const stop = useStopCall()
  const orders = useOrderReminder(options)

  /** What follows from a new pick-up. */
  function showPickup() {
    const { scope, title } = addressDetails.value.result
    setStorage('mapAddress', JSON.stringify(addressDetails.value))
    areas.forgetPickup()
    text.checkShowAddress()
    taxis.checkBeforeQueryEmpty(scope)
    void stopPoints.getStartAddressTip(title)
  }

  const pin = usePin(state, text, {
    named(place) {
      addressDetails.value = { ...addressDetails.value, result: { ...place, scope: regions.checkAdCode(place.adCode) } }
      showPickup()
    },
    back: taxis.catchUp,
  })
  const locating = useLocating(state, text, pin)
  const tabs = useRideTabs(state, { text, taxis, showNoticeModal })
  const { goCar } = useCalling(state, { areas, stop, orders })
  const places = useChosenPlaces(state, { areas, stop, showNoticeModal, showPickup, goCar })

  onLoad(() => {
    if (options.locates === false) return
    locating.beginLocating()
    const isHome = state.page.path === homePath
    if (isHome || regions.adCodeArray.value.length === 0) regions.getDeployedAdminList().catch(() => {})
    state.store.getConfig().catch(() => {})
  })

  return { ...state, ...text, ...areas, ...taxis, ...regions, ...stopPoints, ...stop, ...orders, ...pin, ...locating, ...tabs, ...places, notice, showNoticeModal, goCar }
}

/**
 * The taxi map: the pin and the name of its place, areas and pick-up points, empty taxis, and the road to a booking.
 * Its page wires it, and the components of components/travel find it by themselves.
 *
 *     const { goOrigin, mapGeocode } = useTravel({ pageFrom: 'MACAO' })
 *     onLoad(() => goOrigin(false))
 */
export function useTravel(options: TravelOptions & ReminderRule = {}): Travel {
  const travel = createTravel(options)
  provide(travelKey, travel)
  return travel
}

/** The taxi map of the page in which a component stands. */
export function useTravelHere(): Travel {
  const travel = inject(travelKey, null)
  if (!travel) throw new Error('This component belongs into a page with a taxi map.')
  return travel
}
