import { computed, shallowReactive, shallowRef } from 'vue'
import {
  type PickupPoint,
  type ServiceArea,
  getForbiddenArea,
  getOnLimitArea,
  getRecommendPickUpPoint,
} from '@/common/api/taxi'
import { getBaseUrl } from '@/common/env'
import { remembering } from '@/common/loading/remembering'
import { goWebview } from '@/common/opening/openPages'
import { asFromHere } from '@/common/request'
import { alert } from '@/common/showing/toast'
import { patienceForTwo } from '@/common/slowLine'
import type { NearbyPoint, SiteResult } from '../records'
import type { TravelState } from '../state'
import { describeArea, getAllPickupPointsInArea, getNearbyPickupPoints, movedTo, pointInPolygon } from './areas'
import type { Pin } from './usePin'

type Known<Row> = Record<string, Row[]>

/**
 * The areas where taxis may not stop, those where they stop only at certain points, and the recommended points. The
 * answers for a region are used for each pick-up in it.
 */
export function useAreas(
  { aimType, hasAddress, pickup }: TravelState,
  { hasMapName, setPickup, choosePickup, pinStands }: Pin,
) {
  const askForbiddenAreas = remembering(getForbiddenArea)
  const askLimitAreas = remembering(getOnLimitArea)
  const askPoints = remembering(getRecommendPickUpPoint)
  /** The areas by region. */
  const forbiddenAreas = shallowReactive<Known<ServiceArea>>({})
  const limitAreas = shallowReactive<Known<ServiceArea>>({})
  /** The points by the query that has brought them. */
  const points = shallowReactive<Known<PickupPoint>>({})

  const spot = computed(() => [Number(pickup.value.location.lng), Number(pickup.value.location.lat)] as const)
  const around = (areas: Known<ServiceArea>) =>
    (areas[pickup.value.adCode] ?? []).filter(({ lngLatPairs }) => pointInPolygon(...spot.value, lngLatPairs))

  const refusals = computed(() => around(forbiddenAreas).map(describeArea))
  const limitArea = computed(() => (pickup.value.scope ? around(limitAreas)[0] : undefined))
  const pointQuery = computed(() => {
    const areaId = limitArea.value?.id ?? ''
    return {
      adminCode: pickup.value.adCode,
      isLinkArea: limitArea.value ? 1 : 0,
      areaId,
      businessCode: 'VIDIV_EROD',
    } as const
  })
  /** The chosen point and the list that it was chosen from, which doesn't change under the finger. */
  const chosen = shallowRef<{ point: SiteResult; among: NearbyPoint[] }>()
  const recommendPickupPoints = computed((): NearbyPoint[] => {
    if (chosen.value?.point === pickup.value) return chosen.value.among
    const [area, known] = [limitArea.value, points[JSON.stringify(pointQuery.value)] ?? []]
    if (!area) return getNearbyPickupPoints(...spot.value, known)
    return getAllPickupPointsInArea(...spot.value, known, area.lngLatPairs).map((point) => ({
      ...point,
      areaData: area,
    }))
  })
  const pointUnderPin = computed(() => {
    const [lng, lat] = spot.value
    const isUnderPin = (point: NearbyPoint) => Number(point.gcjLongitude) === lng && Number(point.gcjLatitude) === lat
    return recommendPickupPoints.value.find(isUnderPin) ?? null
  })
  /** The point of a pick-up-limit area at which the pin stands. */
  const recommendPickUpPointData = computed(() => (limitArea.value ? pointUnderPin.value : null))

  async function checkForbiddenAreas(adCode: string) {
    const { data } = await askForbiddenAreas(adCode)
    forbiddenAreas[adCode] = data ?? []
    if (hasAddress.value) refusals.value.forEach((text) => alert(text))
  }

  /**
   * Moves the pin to the nearest point of a pick-up-limit area. If the pin stands there already, the point's own name
   * still replaces the map service's, which doesn't tell the driver the door.
   */
  function snap() {
    const [nearest] = recommendPickupPoints.value
    if (!limitArea.value || !nearest || (recommendPickUpPointData.value && !hasMapName())) return
    setPickup(movedTo(nearest, pickup.value))
  }

  async function findPoints(adCode: string) {
    const askPointsHere = asFromHere(askPoints)
    const { data: areas } = await askLimitAreas(adCode)
    limitAreas[adCode] = areas ?? []
    if (adCode !== pickup.value.adCode) return
    const query = pointQuery.value
    const { data } = await askPointsHere(query)
    points[JSON.stringify(query)] = data ?? []
    if (hasAddress.value) snap()
    else void pinStands().then(snap)
  }

  let newestQuery = Promise.resolve(false)

  /** Loads the areas and points. */
  function readAreas(): Promise<unknown> {
    const { adCode } = pickup.value
    const tasks = [checkForbiddenAreas(adCode)]
    if (aimType.value !== 'end') tasks.push(findPoints(adCode))
    return Promise.all(tasks)
  }

  /**
   * Loads the areas and points. Resolves with whether all of them came in time; a failure ends it at once. Later answers
   * still count.
   */
  function queryAreaCar(): Promise<boolean> {
    return (newestQuery = Promise.race([readAreas(), patienceForTwo()]).then(Boolean, () => false))
  }

  /**
   * Sets the pick-up to a point that the passenger has chosen from the list. Drivers read its name in traditional
   * Chinese.
   */
  function changeLocation({
    addressZhTw: title,
    adCode,
    gcjLatitude: lat,
    gcjLongitude: lng,
  }: NearbyPoint & { adCode: string }) {
    const among = recommendPickupPoints.value
    choosePickup({ title, address: title, adCode, scope: true, location: { lat, lng } })
    chosen.value = { point: pickup.value, among }
  }

  function guideView(id: PickupPoint['id']) {
    return goWebview(
      `${getBaseUrl('tolvik_doc_url')}/guideImg?paramsData=${JSON.stringify({ ...pointQuery.value, id })}`,
      true,
    )
  }

  return {
    isShowForbiddenArea: computed(() => refusals.value.length > 0),
    messageForbiddenArea: computed(() => refusals.value.at(-1) ?? ''),
    isOnLimitArea: computed(() => limitArea.value !== undefined),
    /** The corners of the pick-up-limit area around the pick-up. */
    polygons: computed(() => (limitArea.value ? [limitArea.value.lngLatPairs] : [])),
    recommendPickupPoints,
    pointUnderPin,
    recommendPickUpPointData,
    hasPointData: computed(() => Object.keys(points).length > 0),
    readAreas,
    queryAreaCar,
    /** Resolves when the newest query has ended. */
    areasAreRead: () => newestQuery,
    changeLocation,
    guideView,
  }
}

export type Areas = ReturnType<typeof useAreas>
