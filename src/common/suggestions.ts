import type { Answer } from './answers'
import type { MapTip } from './api/map'

type TencentPlace = Pick<MapTip, 'id' | 'district' | 'address'> & {
  title: string
  adcode?: string | number
  location?: { lat?: number; lng?: number }
}
type TencentAnswer = Answer & { count?: number; data?: TencentPlace[] }

/** Macau's districts are one region to the app. */
const regionOf = (adcode: string) => (adcode.startsWith('82') ? '820000' : adcode)

/** Tencent's places in the form of AMap's suggestions, which the address search reads. */
export function toSuggestions({ count, data }: TencentAnswer) {
  const found = Array.isArray(data) ? data : []
  const tips = found
    .filter((place) => place.location?.lat && place.location.lng)
    .map((place) => ({
      ...place,
      name: place.title,
      location: `${place.location!.lng},${place.location!.lat}`,
      adcode: regionOf(String(place.adcode ?? '')),
    }))
  return { count, info: 'OK', infocode: '10000', status: '1', tips }
}
