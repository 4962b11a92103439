/*
 * Looks up, for the pick-up in addressDetails, where stopping is forbidden, whether a limit area
 * surrounds it and which points are recommended, and holds the answers in refs. A look-up asks for
 * forbidden and limit areas side by side and drops its answers once a new turn or a newer look-up
 * has begun. Inside a limit area the first recommended point becomes the pick-up, so a look-up can
 * itself write addressDetails and move the map.
 */
import { ref, shallowRef } from 'vue'
import { type PickupPoint, type ServiceArea, getForbiddenArea as askForbiddenAreas, getOnLimitArea, getRecommendPickUpPoint } from '@/common/api/taxi'
import { getBaseUrl } from '@/common/env'
import { goWebview } from '@/common/util/openPages'
import { getLanguageText } from '@/common/util/text'
import { alert } from '@/common/util/toast'
import { getAllPickupPointsInArea, getNearbyPickupPoints, pointInPolygon } from './areas'
import type { NearbyPoint, Place } from './records'
import { remembering } from './remembering'
import type { TravelState } from './state'

/** A point as the confirmation page shows it: `guideContent` tells whether there is a guide. */
export type SnappedPoint = Omit<NearbyPoint, 'guideContent'> & { guideContent: boolean }

const describe = (area: ServiceArea) => getLanguageText(area, 'describeTw', 'describeCn', 'describeEn') || ''
export const nameOfPoint = (point: PickupPoint) => getLanguageText(point, 'addressZhTw', 'address', 'addressEn') || ''

/** Where taxis may not stop, where only at certain points, and which points are recommended. */
export function useAreas(state: TravelState, checkShowAddress: () => void) {
  const { addressDetails, aimType, mapView, turns } = state

  const isShowForbiddenArea = ref(false)
  const messageForbiddenArea = ref('')
  const isOnLimitArea = ref(false)
  /** The corners of the limit area around the pick-up. */
  const polygons = shallowRef<ServiceArea['lngLatPairs'][]>([])
  const recommendPickupPoints = shallowRef<NearbyPoint[]>([])
  /** The recommended point onto which the pin was moved. */
  const recommendPickUpPointData = shallowRef<NearbyPoint | null>(null)
  const pickupPointInfo = shallowRef<SnappedPoint | null>(null)
  const pickupPointIndex = ref(0)
  const pickupPointAdCode = ref('')
  const changeData = shallowRef<SnappedPoint | { guideContent: false } | null>(null)
  let pickupPointParams: object = {}

  const forbiddenAreas = remembering(askForbiddenAreas)
  const limitAreas = remembering(getOnLimitArea)
  const recommendedPoints = remembering(getRecommendPickUpPoint)
  const areasAround = ({ lng, lat }: Place, areas: ServiceArea[] | null) =>
    (areas ?? []).filter(({ lngLatPairs }) => pointInPolygon(Number(lng), Number(lat), lngLatPairs))

  let newest = 0
  /** Tells, once an answer is here, whether it still matters. */
  function lookUp() {
    // Turns alone wouldn't catch two look-ups for the same pin. If a second one starts before the
    // first has its answer, newest goes from 1 to 2 and the first, with mine = 1, no longer
    // matters.
    const mine = ++newest
    const isCurrent = turns.ticket()
    return () => mine === newest && isCurrent()
  }

  async function getForbiddenArea(point: Place, adCode: string, matters = turns.ticket()) {
    const { data } = await forbiddenAreas(adCode)
    if (!matters()) return
    // No data counts as no areas, so an earlier warning is taken back. With several areas around
    // the point each one is told, but only the last text is kept.
    const messages = areasAround(point, data).map(describe)
    messages.forEach((message) => alert(message))
    isShowForbiddenArea.value = messages.length > 0
    messageForbiddenArea.value = messages.at(-1) ?? ''
  }

  async function testPickup() {
    const { location, adCode } = addressDetails.value.result
    // A failed request leaves the earlier warning as it was; callers needn't catch anything.
    await getForbiddenArea(location, adCode).catch(() => {})
  }

  /** The pick-up becomes the point; its own place counts as known, so that the move asks for no name. */
  function moveOnto(point: NearbyPoint, title: string, adCode: string) {
    const location = { lat: point.gcjLatitude, lng: point.gcjLongitude }
    // Replaced as a whole because a shallowRef doesn't notice changes inside its value. It has to
    // come before checkShowAddress, which reads the title from here. A drop-off stored beside the
    // result is kept.
    addressDetails.value = { ...addressDetails.value, result: { title, address: title, adCode, scope: true, location } }
    const middle = mapView.value?.centre()
    // Without a map the middle is undefined, which differs from the point, so moveMap still runs
    // and sets where the map will begin.
    if (middle?.latitude !== location.lat || middle.longitude !== location.lng) state.moveMap(location)
    checkShowAddress()
    state.remember(location)
  }

  function snapTo(nearest: NearbyPoint, adCode: string) {
    // No new turn is begun here: the forbidden areas asked for in the same look-up may still be on
    // their way, and a new turn would discard them.
    moveOnto(nearest, nameOfPoint(nearest), adCode)
    recommendPickUpPointData.value = nearest
    const snapped = { ...nearest, guideContent: !!nearest.guideContent }
    pickupPointInfo.value = snapped
    changeData.value = snapped
    pickupPointIndex.value = 0
    pickupPointAdCode.value = adCode
  }

  async function getRecommendArea(point: Place, adCode: string, matters = turns.ticket()) {
    isOnLimitArea.value = false
    const limits = await limitAreas(adCode)
    if (!matters()) return
    // Where limit areas overlap, only the first one counts.
    const [area] = areasAround(point, limits.data)
    isOnLimitArea.value = area !== undefined
    polygons.value = area ? [area.lngLatPairs] : []
    recommendPickUpPointData.value = null

    const query = { adminCode: adCode, isLinkArea: area ? 1 : 0, areaId: area?.id ?? '', businessCode: 'VIDIV_EROD' } as const
    const { data } = await recommendedPoints(query)
    // Asked again after the second wait, as the pin may have moved since the first check. The
    // query is kept only from here on, so guideView uses the one that belongs to the listed
    // points.
    if (!matters()) return
    pickupPointParams = query
    const place = [Number(point.lng), Number(point.lat)] as const
    recommendPickupPoints.value = area
      ? getAllPickupPointsInArea(...place, data ?? [], area.lngLatPairs).map((row) => ({ ...row, areaData: area }))
      : getNearbyPickupPoints(...place, data ?? [])
    const [nearest] = recommendPickupPoints.value
    // Outside a limit area the nearby points are listed, but the pick-up stays where the passenger
    // has put it.
    if (area && nearest) snapTo(nearest, adCode)
    else changeData.value = { guideContent: false }
  }

  /** Resolves with whether all could be read. */
  async function queryAreaCar(): Promise<boolean> {
    const { location, adCode } = addressDetails.value.result
    const matters = lookUp()
    const tests = [getForbiddenArea(location, adCode, matters)]
    // While the drop-off is being chosen, no points are looked up, so the pick-up can't be moved
    // onto one.
    if (aimType.value !== 'end') tests.push(getRecommendArea(location, adCode, matters))
    // One failed request doesn't keep the other from being applied; it only turns the result to
    // false. An answer dropped as outdated still counts as read.
    const ends = await Promise.allSettled(tests)
    return ends.every(({ status }) => status === 'fulfilled')
  }

  /** The passenger chose one of the listed points. Drivers read its name in traditional Chinese. */
  function changeLocation(point: NearbyPoint & { adCode: string }) {
    // Look-ups still under way for the old place must not overwrite the chosen point.
    turns.begin()
    moveOnto(point, point.addressZhTw, point.adCode)
  }

  /** Nothing is known yet about a new pick-up. */
  function forgetPickup() {
    // The listed points and the limit area stay until the next look-up replaces them; leaveAreas
    // clears those too.
    isShowForbiddenArea.value = false
    recommendPickUpPointData.value = null
  }

  /** The pick-up is out of service. */
  function leaveAreas() {
    forgetPickup()
    isOnLimitArea.value = false
    polygons.value = []
    recommendPickupPoints.value = []
  }

  function guideView(id: PickupPoint['id']) {
    return goWebview(`${getBaseUrl('tolvik_doc_url')}/guideImg?paramsData=${JSON.stringify({ ...pickupPointParams, id })}`, true)
  }

  return {
    isShowForbiddenArea,
    messageForbiddenArea,
    isOnLimitArea,
    polygons,
    recommendPickupPoints,
    recommendPickUpPointData,
    pickupPointInfo,
    pickupPointIndex,
    pickupPointAdCode,
    pickupPointSearch: ref(true),
    changeData,
    getForbiddenArea,
    testPickup,
    getRecommendArea,
    queryAreaCar,
    changeLocation,
    guideView,
    forgetPickup,
    leaveAreas,
  }
}
