import { watch } from 'vue'
import { type MapAddress, mapGeocode as askMap } from '@/common/api/map'
import type { PickupPoint } from '@/common/api/taxi'
import { patienceNow } from '@/common/slowLine'
import { useDelay } from '@/common/time/useDelay'
import { locale } from '@/locale'
import type { Point, RegionChange } from '@/map/types'
import { systemInfo } from '@/platform/system'
import { keepTrying } from '@/shell/late'
import { type PinSetter, staysOnMap } from '../places/pickupRules'
import { type Place, type SiteResult, noSite } from '../records'
import { type TravelState, WAITING } from '../state'
import { movedTo } from './areas'
import { isSamePoint, nearestPlace } from './naming'

/** Milliseconds after which a resting finger has found its place. */
const REST = 600
const DOUBLE_TAP = 300
const NOWHERE: Place = { lat: 0, lng: 0 }
/** Milliseconds after which an answer counts as lost. Phones lose some when they change the network. */
const PATIENCE = 15_000

/**
 * The newest wish for the pin's place. Each tap, drag or choice, and each look at the phone, makes a new record, and
 * answers for an earlier one are dropped.
 */
type Wish = PinSetter & {
  /** The place whose name was asked for. */
  asked?: Place
  /** The pick-up keeps this position, and takes only the name of the nearest place. */
  exact?: Place
  /** The passenger has chosen the place by its name, so it keeps that name. */
  isNamed?: boolean
}

/** The fields by which a pick-up tells who has set it. */
const setterOf = ({ at, phone }: PinSetter) => ({ phone, chosenAt: phone ? undefined : at })

/**
 * Asks for the name of a place, and a second time if the map service refuses: a refusal for a used-up key makes the app
 * change to the next key, and each start of the app begins with the first one. Gives null if there is no answer.
 */
export function askTwice({ lng, lat }: Place, signal?: AbortSignal): Promise<MapAddress | null> {
  return askMap(lng, lat, signal)
    .catch((failure) => (failure.infocode ? askMap(lng, lat, signal) : null))
    .catch((failure) => (failure.infocode ? failure : null))
}

/** The pin in the middle of the map: all ways to move it, and the steps from the place under it to the pick-up. */
export function usePin(state: TravelState, named: (place: Omit<SiteResult, 'scope'>) => void) {
  const { addressDetails, hasAddress, isAtAirport, map, mapView, page, waiting } = state
  const delay = useDelay()
  /** The last place with a name. The name stays the same within a few metres. */
  let lastLocation = NOWHERE
  let wish: Wish = { at: 0 }
  /** The pin had its name when the finger touched the map. */
  let wasNamed = false
  let lastTap = -Infinity

  /** Returns a function that tells whether the passenger still wants the same place. */
  function newestWish() {
    const mine = wish
    return () => wish === mine
  }

  /** Moves the pin. The airport tab's map keeps showing the airport, and comes back to the pin with the other tabs. */
  function moveMap({ lat, lng }: Place, scale = map.scale) {
    Object.assign(map, { lat: Number(lat), lng: Number(lng), scale })
    if (!isAtAirport.value) mapView.value?.moveTo({ latitude: map.lat, longitude: map.lng }, scale)
  }

  /**
   * Asks for a place's name. Resolves after the first try. If the answer is lost, the app goes on asking without a sign
   * while the pin stays.
   */
  async function askName(place: Place) {
    if (wish.asked && isSamePoint(wish.asked, place)) return
    wish.asked = place
    waiting.value = WAITING.locating
    // Nobody has tapped when the phone moves a pin that had a name, so a failure then shows no toast.
    const isQuiet = wish.phone && addressDetails.value.result.title
    const asked = askTwice(place, isQuiet ? AbortSignal.timeout(patienceNow(PATIENCE)) : undefined)
    const answer = await Promise.race([asked, delay(patienceNow(PATIENCE))])
    takeName(place, answer)
    if (!answer) void askAgain(place)
  }

  async function askAgain(place: Place) {
    const isWanted = () => wish.asked === place && !page.isClosed
    const ask = async () =>
      (page.visible.value && (await askTwice(place, AbortSignal.timeout(patienceNow(PATIENCE))))) || Promise.reject()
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
    named({ ...found, location: wish.exact ?? found.location, ...setterOf(wish) })
  }

  /** Makes the pick-up from the place under the pin. Resolves in every case. */
  async function mapGeocode(lng: Place['lng'], lat: Place['lat']): Promise<void> {
    const place = { lng, lat }
    if (isSamePoint(lastLocation, place)) {
      map.moving = false
      return noteSetter()
    }
    // The visible name belongs to another place.
    if (addressDetails.value.result.title) map.moving = true
    await askName(place)
  }

  /** The pin stands for this pick-up, whoever has set it. */
  function takeSetter({ phone, chosenAt = wish.at }: SiteResult) {
    Object.assign(wish, { phone, at: phone?.at ?? chosenAt })
  }

  /** Notes in the pick-up who has set it, although its place is the same. */
  function noteSetter() {
    const { result } = addressDetails.value
    const setter = setterOf(wish)
    if (result.phone === setter.phone && result.chosenAt === setter.chosenAt) return
    addressDetails.value = { ...addressDetails.value, result: { ...result, ...setter } }
  }

  /**
   * Gives the pin back to the phone, some time after the passenger has chosen its place. Until the phone is found, the
   * pick-up counts as one that the phone has set then, so the pages that call a taxi check it.
   */
  function release() {
    wish.phone ??= { lat: map.lat, lng: map.lng, at: wish.at }
    if (hasAddress.value) noteSetter()
  }

  function pinBy(next: Partial<Wish>, place: Place, scale?: number): Promise<void> {
    wish = { at: Date.now(), ...next }
    moveMap(place, scale)
    return mapGeocode(place.lng, place.lat)
  }

  /** Puts the pin somewhere and finds the name. Without a `setter` the passenger has just chosen the place. */
  const pinTo = (place: Place, scale?: number, setter: Partial<PinSetter> = {}) => pinBy({ ...setter }, place, scale)
  /** Puts the pin exactly where the phone is, not onto the nearest place with a name. */
  function pinExactlyTo(place: Place) {
    const phone = { lat: Number(place.lat), lng: Number(place.lng), at: Date.now() }
    return pinBy({ exact: place, phone }, place)
  }

  /** Puts the pin onto a place whose name is known. */
  function setPickup(result: SiteResult) {
    addressDetails.value = { ...addressDetails.value, result }
    wish.asked = wish.exact = undefined
    takeSetter(result)
    lastLocation = result.location
    moveMap(result.location)
    map.moving = false
  }

  /** Sets the pick-up because the passenger has chosen it by its name, now or earlier. */
  function choosePickup(result: SiteResult, at = Date.now()) {
    wish = { at, isNamed: true }
    setPickup({ ...result, chosenAt: result.phone ? undefined : at })
  }

  /** Sets the pick-up to a better place that the back end knows, though its name comes in one language only. */
  function correctPickup(result: SiteResult) {
    const { lat, lng } = map
    setPickup(result)
    if (map.lat !== lat || map.lng !== lng) void askName(result.location)
  }

  function lift() {
    wish = { at: Date.now() }
    wasNamed = hasAddress.value
    map.moving = true
    waiting.value = WAITING.locating
  }

  /** The map has come to rest: finds the name of the place under the pin, unless it has one. */
  async function rest({ latitude: lat, longitude: lng }: Point) {
    Object.assign(map, { lat, lng })
    const isNewest = newestWish()
    // A drag that ends where it began has chosen nothing.
    if (isSamePoint(lastLocation, { lat, lng })) takeSetter(addressDetails.value.result)
    else await delay(REST)
    if (isNewest()) await mapGeocode(lng, lat)
  }

  function getCenterLanLat(change: RegionChange) {
    const { scale } = map
    if (change.type === 'end') map.scale = change.scale
    // On the airport's map the passenger only looks around.
    if (isAtAirport.value) return
    if (change.type === 'begin') return lift()
    // The app knows the place to which it moves the pin, unless its move has ended a drag.
    if (change.cause === 'app' && !map.moving) return
    const isPinched = change.cause === 'gesture' && change.scale !== scale && systemInfo().platform === 'android'
    // On Android a pinch leaves the pick-up where it is.
    if (isPinched && wasNamed) setPickup(addressDetails.value.result)
    else void rest(change.centre)
  }

  /**
   * Chooses a recommended point that was tapped, with its own name: the nearest place that the map service knows may
   * lie at another door. The second half of a double tap is ignored.
   */
  function handleMapMarker(point: PickupPoint) {
    if (performance.now() - lastTap < DOUBLE_TAP) return
    lastTap = performance.now()
    choosePickup({ ...movedTo(point, addressDetails.value.result), phone: undefined })
    named(addressDetails.value.result)
  }

  watch(locale, () => {
    if (wish.isNamed || map.moving || !addressDetails.value.result.title) return
    const place = lastLocation
    // The place counts as unnamed until its name in the new language has come.
    lastLocation = NOWHERE
    wish.asked = undefined
    void askName(place)
  })

  /** The pin's place for another map. Without a title its name is still loading, or there is none. */
  const site = (): SiteResult =>
    map.moving
      ? { ...noSite(), location: { lat: map.lat, lng: map.lng }, ...setterOf(wish) }
      : addressDetails.value.result

  /** Resolves when the pick-up is known and no finger holds the pin. */
  const pinStands = () =>
    new Promise<void>((resolve) => (hasAddress.value ? resolve() : watch(hasAddress, () => resolve(), { once: true })))

  return {
    newestWish,
    site,
    /** Whether the passenger has chosen the pin's place a short time ago. */
    isHeld: () => staysOnMap(wish),
    release,
    /** Whether the map service has named the pick-up. */
    hasMapName: () => wish.asked !== undefined,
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
