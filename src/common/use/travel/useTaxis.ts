import { computed, reactive, ref, shallowRef } from 'vue'
import { type EmptyVehicleResult, queryEmptyVehicleList as askEmptyVehicles } from '@/common/api/taxi'
import { t } from '@/locale'
import { alert } from '@/common/util/toast'
import type { Point } from '@/map/types'
import { onHide } from '@/shell/lifecycle'
import { scopeTip } from './call'
import { AIRPORT_TAB, type TravelState } from './state'
import { nameOfPoint, type useAreas } from './useAreas'

export type TaxiMarker = { id: number; picture: string; position: Point; direction: number }
export type DotMarker = { id: number; name: string; position: Point }

const REFRESH = 10_000
export const FIRST_DOT = 3000
const PICTURES = { blue: '/static/images/map/blueCar.png', red: '/static/images/map/redCar.png' }
const ORDINARY_TAXI = 11
const SEARCH_RADIUS = 100

/** Empty taxis around the pick-up, asked for again every ten seconds while the page shows. */
export function useTaxis(state: TravelState, areas: ReturnType<typeof useAreas>) {
  const { addressDetails, aimType, flightAddress, map, page, store, tabIndex, turns } = state

  /** Unknown until the first answer. */
  const num = ref<number>()
  const markers = shallowRef<TaxiMarker[]>([])
  const dot = computed<DotMarker[]>(() =>
    areas.recommendPickupPoints.value.map((point, index) => ({
      id: FIRST_DOT + index,
      name: nameOfPoint(point),
      position: { latitude: point.gcjLatitude, longitude: point.gcjLongitude },
    })),
  )

  let newest = 0
  let timer: ReturnType<typeof setTimeout>
  /** A look-up came to nothing because the pin was lifted. */
  let isOwed = false

  function toMarkers(carList: EmptyVehicleResult['carList'] | null): TaxiMarker[] {
    const { blueIcon, redIcon } = store.carIcon
    return (carList ?? []).map(({ vehicleColor, lat, lon, direction = 0 }, id) => ({
      id,
      picture: vehicleColor === 1 ? blueIcon || PICTURES.blue : redIcon || PICTURES.red,
      position: { latitude: lat, longitude: lon },
      direction,
    }))
  }

  const tellOutOfService = () => alert(t(scopeTip(aimType.value)))

  /** The back end knows a better place for the pick-up. The map's move there brings its name. */
  function correctPickup({ address, adCode, scope, lat, lon }: EmptyVehicleResult) {
    const location = { lat, lng: lon }
    addressDetails.value = { ...addressDetails.value, result: { title: address, address, adCode, scope, location } }
    state.moveMap(location)
  }

  function followPickup(found: EmptyVehicleResult) {
    // On the airport tab the answer is about the airport.
    const isAboutPickup = tabIndex.value !== AIRPORT_TAB
    if (found.reseatGps && isAboutPickup) correctPickup(found)
    if (found.scope) return void (page.visible.value && areas.queryAreaCar())
    if (isAboutPickup) addressDetails.value = { ...addressDetails.value, result: { ...addressDetails.value.result, scope: false } }
    tellOutOfService()
    areas.isOnLimitArea.value = false
  }

  function refreshLater() {
    if (!page.visible.value) return
    timer = setTimeout(() => {
      if (map.moving) isOwed = true
      else void queryEmptyVehicleList()
    }, REFRESH)
  }

  async function queryEmptyVehicleList() {
    clearTimeout(timer)
    isOwed = false
    const { scope, location, adCode } = (tabIndex.value === AIRPORT_TAB ? flightAddress : addressDetails).value.result
    const mine = ++newest
    if (!scope) return
    const isCurrent = turns.ticket()
    const query = { lat: location.lat, lon: location.lng, adCode, carKindId: ORDINARY_TAXI, searchRedius: SEARCH_RADIUS }
    const answer = await askEmptyVehicles(query).catch(() => null)
    if (mine !== newest) return
    if (!isCurrent()) return void (isOwed = true)
    // The taxis stay as they are, and nobody asks again. Whether one may stop here is known without them.
    if (answer?.code !== 200 || !answer.data) return areas.testPickup()
    followPickup(answer.data)
    num.value = answer.data.carCount
    markers.value = toMarkers(answer.data.carList)
    refreshLater()
  }

  function checkBeforeQueryEmpty(scope: boolean) {
    if (scope) return void queryEmptyVehicleList()
    newest++
    clearTimeout(timer)
    tellOutOfService()
    num.value = 0
    markers.value = []
    areas.leaveAreas()
  }

  /** The pin is back where it was lifted. */
  function catchUp() {
    if (isOwed) void queryEmptyVehicleList()
  }

  onHide(() => clearTimeout(timer))
  return { car: reactive({ num, markers, dot }), checkBeforeQueryEmpty, queryEmptyVehicleList, catchUp }
}
