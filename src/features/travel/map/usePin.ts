import { watch } from 'vue'
import { type MapAddress, mapGeocode as askMap } from '@/common/api/map'
import { useDelay } from '@/common/use/useDelay'
import { locale } from '@/locale'
import type { Point, RegionChange } from '@/map/types'
import { systemInfo } from '@/platform/system'
import { keepTrying } from '@/shell/late'
import type { Place, SiteResult } from '../records'
import { type TravelState, WAITING } from '../state'
import { isSamePoint, nearestPlace } from './naming'

/** A finger that rests for so long has found its place. */
const REST = 600
const DOUBLE_TAP = 300
const NOWHERE: Place = { lat: 0, lng: 0 }
/** An answer that takes longer is lost: phones change from one network to the next. */
const PATIENCE = 15_000

/** Where the passenger wants the pin. Each tap, drag or choice makes a new record, and answers for an earlier one are dropped. */
type Wish = {
  /** The place whose name is on its way, or has come. */
  asked?: Place
  /** The pick-up keeps this position, and takes only the name of what is nearest. */
  exact?: Place
  /** The passenger chose the place by its name, which it keeps. */
  isNamed?: boolean
}

/**
 * A spent key gives way to the next one, but each start begins with the first: so a refused name is asked for once more.
 * A refusal is an answer too; without any there is null.
 */
function askTwice({ lng, lat }: Place, signal?: AbortSignal): Promise<MapAddress | null> {
  return askMap(lng, lat, signal)
    .catch((failure) => (failure.infocode ? askMap(lng, lat, signal) : null))
    .catch((failure) => (failure.infocode ? failure : null))
}

/** The pin in the middle of the map: every way in which it moves, and how the place under it becomes the pick-up. */
export function usePin(state: TravelState, named: (place: Omit<SiteResult, 'scope'>) => void) {
  const { addressDetails, hasAddress, isAtAirport, map, mapView, page, waiting } = state
  const delay = useDelay()
  /** The last place with a name; a few metres change nothing about it. */
  let lastLocation = NOWHERE
  let wish: Wish = {}
  /** The pin stood with its name when the finger came. */
  let wasNamed = false
  let lastTap = 0

  /** Tells later whether the passenger has wished for another place since. */
  function newestWish() {
    const mine = wish
    return () => wish === mine
  }

  /** The airport tab's map shows the airport; it comes back to the pin with the other tabs. */
  function moveMap({ lat, lng }: Place, scale = map.scale) {
    Object.assign(map, { lat: Number(lat), lng: Number(lng), scale })
    if (!isAtAirport.value) mapView.value?.moveTo({ latitude: map.lat, longitude: map.lng }, scale)
  }

  /** Resolves after the first try. An answer that the network has lost is asked for again, quietly, while the pin stays. */
  async function askName(place: Place) {
    if (wish.asked && isSamePoint(wish.asked, place)) return
    wish.asked = place
    waiting.value = WAITING.locating
    const answer = await Promise.race([askTwice(place), delay(PATIENCE)])
    takeName(place, answer)
    if (!answer) void askAgain(place)
  }

  async function askAgain(place: Place) {
    const isWanted = () => wish.asked === place && !page.isClosed
    const ask = async () =>
      (page.visible.value && (await askTwice(place, AbortSignal.timeout(PATIENCE)))) || Promise.reject()
    const answer = await keepTrying(ask, { isWanted, hasFailed: true })
    if (isWanted()) takeName(place, answer)
  }

  function takeName(place: Place, answer: MapAddress | null | void) {
    if (wish.asked !== place) return
    const found = answer?.info === 'OK' && nearestPlace(answer.regeocode)
    // The pin stays lifted, and the next move tries again.
    if (!found) return void (waiting.value = WAITING.unknown)
    lastLocation = place
    map.moving = false
    named(wish.exact ? { ...found, location: wish.exact } : found)
  }

  /** Makes the pick-up from the place under the pin. Resolves in every case. */
  async function mapGeocode(lng: Place['lng'], lat: Place['lat']): Promise<void> {
    const place = { lng, lat }
    if (isSamePoint(lastLocation, place)) return void (map.moving = false)
    // The name in sight belongs to another place.
    if (addressDetails.value.result.title) map.moving = true
    await askName(place)
  }

  function pinBy(next: Wish, place: Place, scale?: number): Promise<void> {
    wish = next
    moveMap(place, scale)
    return mapGeocode(place.lng, place.lat)
  }

  /** Puts the pin somewhere and finds the name. */
  const pinTo = (place: Place, scale?: number) => pinBy({}, place, scale)
  const pinExactlyTo = (place: Place) => pinBy({ exact: place }, place)

  /** Puts the pin onto a place whose name is known. */
  function setPickup(result: SiteResult) {
    addressDetails.value = { ...addressDetails.value, result }
    wish.asked = wish.exact = undefined
    lastLocation = result.location
    moveMap(result.location)
    map.moving = false
  }

  /** The same, by the passenger's wish. */
  function choosePickup(result: SiteResult) {
    wish = { isNamed: true }
    setPickup(result)
  }

  /** The back end knows a better place, though its name in one language only. */
  function correctPickup(result: SiteResult) {
    const { lat, lng } = map
    setPickup(result)
    if (map.lat !== lat || map.lng !== lng) void askName(result.location)
  }

  function lift() {
    wish = {}
    wasNamed = hasAddress.value
    map.moving = true
    waiting.value = WAITING.locating
  }

  /** Wherever the map comes to rest, the pin's place gets a name unless it has one. */
  async function rest({ latitude: lat, longitude: lng }: Point) {
    Object.assign(map, { lat, lng })
    const isNewest = newestWish()
    if (!isSamePoint(lastLocation, { lat, lng })) await delay(REST)
    if (isNewest()) await mapGeocode(lng, lat)
  }

  function getCenterLanLat(change: RegionChange) {
    const { scale } = map
    if (change.type === 'end') map.scale = change.scale
    // There one only looks around.
    if (isAtAirport.value) return
    if (change.type === 'begin') return lift()
    // The app knows where it moves the pin, unless it has ended a drag by that.
    if (change.cause === 'app' && !map.moving) return
    const isPinched = change.cause === 'gesture' && change.scale !== scale && systemInfo().platform === 'android'
    // On Android a pinch leaves the pick-up where it is.
    if (isPinched && wasNamed) setPickup(addressDetails.value.result)
    else void rest(change.centre)
  }

  /** A tap on a recommended point; the quick second one of a double tap is no other wish. */
  function handleMapMarker({ latitude: lat, longitude: lng }: Point) {
    if (Date.now() - lastTap < DOUBLE_TAP) return
    lastTap = Date.now()
    void pinTo({ lat, lng })
  }

  watch(locale, () => {
    if (wish.isNamed || map.moving || !addressDetails.value.result.title) return
    const place = lastLocation
    // The place counts as unnamed until its name in the new language has come.
    lastLocation = NOWHERE
    wish.asked = undefined
    void askName(place)
  })

  /** Resolves when the pick-up is known and no finger holds the pin. */
  const pinStands = () =>
    new Promise<void>((resolve) => (hasAddress.value ? resolve() : watch(hasAddress, () => resolve(), { once: true })))

  return {
    newestWish,
    pinTo,
    pinExactlyTo,
    setPickup,
    choosePickup,
    correctPickup,
    getCenterLanLat,
    handleMapMarker,
    pinStands,
  }
}

export type Pin = ReturnType<typeof usePin>
