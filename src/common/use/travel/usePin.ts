import { onScopeDispose, ref } from 'vue'
import { mapGeocode as askMap } from '@/common/api/map'
import { useDelay } from '@/common/use/useDelay'
import type { Point, RegionChange } from '@/map/types'
import { systemInfo } from '@/platform/system'
import { isSamePoint, nearestPlace } from './naming'
import type { Place, SiteResult } from './records'
import { AIRPORT_NAME, AIRPORT_TAB, CITY_SCALE, STREET_SCALE, type TravelState, WAITING } from './state'

/** A finger that rests for so long has found its place. */
const REST = 600
const SETTLING = 500
const DOUBLE_TAP = 300

type Naming = Place & { isCurrent: () => boolean; done: Promise<void> }

/** What the pick-up box and the pin's bubble say. */
export function useAddressText({ addressDetails, map, shownAddress, tabIndex }: TravelState) {
  const delay = useDelay()
  const openLocation = ref(false)
  /** The app itself still brings the map to its first place. */
  const isLoadLocation = ref(true)
  /** The pin has had a name. */
  const isGetLocation = ref(false)

  function checkShowAddress() {
    const known = tabIndex.value === AIRPORT_TAB ? AIRPORT_NAME : addressDetails.value.result.title
    const wasUnknown = shownAddress.value === WAITING.unknown
    // Who had no place to start from looks at the whole city.
    if (known && wasUnknown && !openLocation.value && map.scale === CITY_SCALE) map.scale = STREET_SCALE
    if (known) isGetLocation.value = true
    shownAddress.value = known || (openLocation.value ? WAITING.locating : WAITING.unknown)
    void delay(SETTLING).then(() => (isLoadLocation.value = false))
  }

  return { openLocation, isLoadLocation, isGetLocation, checkShowAddress }
}

type Listener = {
  named(place: Omit<SiteResult, 'scope'>): void
  /** The pin stands again where it had been lifted. */
  back(): void
}

/** The pin in the middle of the map: what is under it becomes the pick-up. */
export function usePin(state: TravelState, text: ReturnType<typeof useAddressText>, tell: Listener) {
  const { addressDetails, hasAddress, lastLocation, map, tabIndex, turns } = state
  const { checkShowAddress, isLoadLocation } = text

  let naming: Naming | null = null
  let timer: ReturnType<typeof setTimeout>
  /** The pin had no name yet when the finger came. */
  let wasLifted = false
  let lastTap = 0

  function rest() {
    map.moving = false
    checkShowAddress()
    tell.back()
  }

  async function name(place: Place, isCurrent: () => boolean) {
    const answer = await askMap(place.lng, place.lat).catch(() => null)
    if (!isCurrent()) return
    naming = null
    const found = answer?.info === 'OK' && nearestPlace(answer.regeocode)
    // The pin stays lifted, and the next move tries again.
    if (!found) return void (isLoadLocation.value = false)
    state.remember(place)
    map.moving = false
    tell.named(found)
  }

  /** Gives the pin's place a name. Resolves in every case. */
  async function mapGeocode(lng: Place['lng'], lat: Place['lat']): Promise<void> {
    const place = { lng, lat }
    if (naming?.isCurrent()) {
      if (isSamePoint(naming, place)) return naming.done
      turns.begin()
    }
    if (state.isLast(place)) return rest()
    turns.begin()
    // The name in sight belongs to another place.
    if (hasAddress.value) map.moving = true
    const isCurrent = turns.ticket()
    naming = { ...place, isCurrent, done: name(place, isCurrent) }
    return naming.done
  }

  function mapGeocodeSoon({ lng, lat }: Place) {
    clearTimeout(timer)
    timer = setTimeout(() => void mapGeocode(lng, lat), REST)
  }

  /** A finger on the map wins over whatever the app is about to do with it. */
  function lift() {
    turns.begin()
    clearTimeout(timer)
    isLoadLocation.value = false
    wasLifted = map.moving
    map.moving = true
  }

  function getCenterLanLat(change: RegionChange) {
    if (change.type === 'begin') return lift()
    const isOwn = change.cause === 'app'
    const isPinched = !isOwn && systemInfo().platform === 'android' && change.scale !== map.scale
    map.scale = change.scale
    if (isOwn && lastLocation.back) {
      lastLocation.back = false
      map.moving = false
      return
    }
    if (isOwn && isLoadLocation.value) return
    if (tabIndex.value === AIRPORT_TAB) return rest()
    const { location } = addressDetails.value.result
    // On Android a pinch leaves the pick-up where it is.
    const goesBack = isPinched && !wasLifted && Number(location.lat) > 0
    if (goesBack) state.moveMap(location)
    mapGeocodeSoon(goesBack ? location : { lng: change.centre.longitude, lat: change.centre.latitude })
  }

  /** A tap on a recommended point brings the pin there; the quick second one of a double tap is no other wish. */
  function handleMapMarker({ latitude: lat, longitude: lng }: Point) {
    if (Date.now() - lastTap < DOUBLE_TAP) return
    lastTap = Date.now()
    state.moveMap({ lat, lng })
    void mapGeocode(lng, lat)
  }

  onScopeDispose(() => clearTimeout(timer))
  return { getCenterLanLat, mapGeocode, handleMapMarker }
}
