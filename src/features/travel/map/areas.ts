import type { PickupPoint, ServiceArea } from '@/common/api/taxi'
import { getLanguageText } from '@/common/text/text'
import type { NearbyPoint, Place, SiteResult } from '../records'
import { arcBetween } from './arc'

type Corner = ServiceArea['lngLatPairs'][number]

/** Metres. */
const EARTH_RADIUS = 6_371_000
const NEARBY = 100
const MOST_NEARBY = 3

export const describeArea = (area: ServiceArea) => getLanguageText(area, 'describeTw', 'describeCn', 'describeEn') || ''

export const nameOfPoint = (point: Partial<Pick<PickupPoint, 'addressZhTw' | 'address' | 'addressEn'>>) =>
  getLanguageText(point, 'addressZhTw', 'address', 'addressEn') || ''

const placeOf = ({ gcjLatitude, gcjLongitude }: PickupPoint): Place => ({ lat: gcjLatitude, lng: gcjLongitude })

/** A pick-up that the app moves to a recommended point. */
export function movedTo(point: PickupPoint, pickup: SiteResult): SiteResult {
  const title = nameOfPoint(point)
  return { ...pickup, title, address: title, location: placeOf(point) }
}

/**
 * Whether a point lies in an area: counts the edges to the west. An edge includes its lower end but not its upper one,
 * so that a corner counts once.
 */
export function pointInPolygon(lng: number, lat: number, corners: readonly Corner[] | null | undefined): boolean {
  let isInside = false
  corners?.forEach((corner, index) => {
    const next = corners[(index + 1) % corners.length]!
    if (corner.latitude > lat === next.latitude > lat) return
    const share = (lat - next.latitude) / (corner.latitude - next.latitude)
    // The formula only subtracts, since corners may come as text, and "+" would join texts.
    if (share * (corner.longitude - next.longitude) <= lng - next.longitude) isInside = !isInside
  })
  return isInside
}

export const metresBetween = (one: Place, other: Place) => EARTH_RADIUS * arcBetween(one, other)

function nearestFirst(lng: number, lat: number, points: readonly PickupPoint[]): NearbyPoint[] {
  return points
    .map((point) => ({ ...point, distance: metresBetween({ lat, lng }, placeOf(point)) }))
    .sort((one, other) => one.distance - other.distance)
}

/** The recommended points near a pick-up outside pick-up-limit areas. A few are enough there. */
export function getNearbyPickupPoints(lng: number, lat: number, points: readonly PickupPoint[]): NearbyPoint[] {
  return nearestFirst(lng, lat, points)
    .filter(({ distance }) => distance <= NEARBY)
    .slice(0, MOST_NEARBY)
}

/** All points of a pick-up-limit area, however far away, since the passenger can board only at one of them. */
export function getAllPickupPointsInArea(
  lng: number,
  lat: number,
  points: readonly PickupPoint[],
  corners: readonly Corner[],
): NearbyPoint[] {
  return nearestFirst(
    lng,
    lat,
    points.filter((point) => pointInPolygon(point.gcjLongitude, point.gcjLatitude, corners)),
  )
}
