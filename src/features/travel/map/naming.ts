import type { MapAddress } from '@/common/api/map'
import type { Place, SiteResult } from '../records'

/** Industrial estates are so large that their name would lead to the wrong gate. */
const ESTATE = '产业园区'
/** The number of compared characters: in Macau 4 decimals of the longitude and 5 of the latitude. */
const COMPARED = 8
const SHORTEST = 6

/** Whether two points are at most about ten metres apart. */
export function isSamePoint(known: Place, next: Place): boolean {
  return (['lng', 'lat'] as const).every((axis) => {
    const text = String(known[axis])
    return text.length > SHORTEST && text.slice(0, COMPARED) === String(next[axis]).slice(0, COMPARED)
  })
}

const isText = (value: unknown) => typeof value === 'string' && value !== ''

/** The name of a pick-up: the nearest place that the map service knows, without the city's name. */
export function nearestPlace(found: MapAddress['regeocode'] | null): Omit<SiteResult, 'scope'> | undefined {
  const { pois, addressComponent } = found ?? {}
  const [nearest] = (pois ?? [])
    .filter((poi) => isText(poi?.name) && isText(poi.location) && !poi.type?.includes(ESTATE))
    .sort((one, other) => Number(one.distance) - Number(other.distance))
  if (!nearest || !addressComponent) return undefined
  const [lng = '', lat = ''] = nearest.location.split(',')
  const title = nearest.name.replace(String(addressComponent.city), '').trim()
  return { title, address: title, adCode: String(addressComponent.adcode), location: { lat, lng } }
}
