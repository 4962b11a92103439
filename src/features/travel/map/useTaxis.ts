import { computed, reactive, ref, shallowRef, watch } from 'vue'
import type { Id } from '@/common/api/call'
import { type EmptyVehicleResult, type PickupPoint, queryEmptyVehicleList as askEmptyVehicles } from '@/common/api/taxi'
import { reloadQuietly } from '@/common/reloadQuietly'
import { alert } from '@/common/showing/toast'
import { t } from '@/locale'
import type { Point } from '@/map/types'
import { onHide, onShow } from '@/shell/lifecycle'
import { scopeTip, taxisAt } from '../order/call'
import type { TravelState } from '../state'
import { nameOfPoint } from './areas'
import { carPicture } from './carPicture'
import type { Areas } from './useAreas'
import type { Pin } from './usePin'

export type TaxiMarker = { id: number; picture: string; position: Point; direction: number }
export type DotMarker = { id: Id; name: string; position: Point; point: PickupPoint }

const REFRESH = 10_000

/** The empty taxis around the place where the ride begins, loaded every ten seconds while the page shows. */
export function useTaxis(
  state: TravelState,
  { correctPickup, pinStands }: Pin,
  { queryAreaCar, recommendPickupPoints }: Areas,
) {
  const { addressDetails, aimType, isAtAirport, page, pickup } = state

  /** The number of empty taxis. Undefined until the first answer. */
  const num = ref<number>()
  const markers = shallowRef<TaxiMarker[]>([])
  const dot = computed<DotMarker[]>(() =>
    recommendPickupPoints.value.map((point) => ({
      id: point.id,
      name: nameOfPoint(point),
      position: { latitude: point.gcjLatitude, longitude: point.gcjLongitude },
      point,
    })),
  )
  let newest = 0
  let drawn = 0
  let timer: ReturnType<typeof setTimeout>

  function toMarkers(carList: EmptyVehicleResult['carList'] | null): TaxiMarker[] {
    return (carList ?? []).map(({ vehicleColor, lat, lon, direction = 0 }) => ({
      // Each answer brings new taxis, since it doesn't tell which one is which. So none of them turns into another.
      id: drawn++,
      picture: carPicture(vehicleColor),
      position: { latitude: lat, longitude: lon },
      direction,
    }))
  }

  const tellOutOfService = () => alert(t(scopeTip(aimType.value)))

  /** Follows the back end's answer about the pick-up itself. */
  function followPickup({ reseatGps, scope, address, adCode, lat, lon }: EmptyVehicleResult) {
    if (reseatGps)
      correctPickup({ ...pickup.value, title: address, address, adCode, scope, location: { lat, lng: lon } })
    else if (!scope)
      addressDetails.value = { ...addressDetails.value, result: { ...addressDetails.value.result, scope } }
  }

  async function queryEmptyVehicleList() {
    clearTimeout(timer)
    const asked = pickup.value
    const mine = ++newest
    if (!asked.scope) return
    const answer = await askEmptyVehicles(taxisAt(asked)).catch(() => null)
    // The passenger may still hold the pin and put it back.
    await pinStands()
    // Without an answer the taxis on the map stay as they are, and the repeated loading stops until the next pick-up,
    // change of tabs or return to the page.
    if (mine !== newest || answer?.code !== 200 || !answer.data) return
    num.value = answer.data.carCount ?? undefined
    markers.value = toMarkers(answer.data.carList)
    if (page.visible.value) timer = setTimeout(renew, REFRESH)
    if (asked === addressDetails.value.result) followPickup(answer.data)
    if (!answer.data.scope) tellOutOfService()
  }

  function lookAround() {
    void queryEmptyVehicleList()
    if (!isAtAirport.value) void queryAreaCar()
  }

  /** For a look that nobody has tapped for: at a return, after a while, or when the phone has set the pick-up. */
  const renew = () => void reloadQuietly(lookAround)

  function checkBeforeQueryEmpty() {
    if (pickup.value.scope) return pickup.value.phone ? renew() : lookAround()
    forget()
    tellOutOfService()
    num.value = 0
  }

  function forget() {
    newest++
    clearTimeout(timer)
    num.value = undefined
    markers.value = []
  }

  // The taxis at the airport aren't those at the pick-up.
  watch(isAtAirport, forget)
  onHide(() => clearTimeout(timer))
  onShow(() => void (num.value !== undefined && pickup.value.scope && renew()))
  return { car: reactive({ num, markers, dot }), checkBeforeQueryEmpty }
}

export type Taxis = ReturnType<typeof useTaxis>
