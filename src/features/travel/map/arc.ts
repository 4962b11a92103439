import type { Place } from '../records'

const radians = (degrees: Place['lat']) => (Number(degrees) * Math.PI) / 180

/**
 * The angle between two places at the earth's centre, in radians. Times the earth's radius it is their distance as the
 * crow flies.
 */
export function arcBetween(from: Place, to: Place): number {
  const north = Math.sin((radians(from.lat) - radians(to.lat)) / 2)
  const east = Math.sin((radians(from.lng) - radians(to.lng)) / 2)
  const chord = north ** 2 + Math.cos(radians(from.lat)) * Math.cos(radians(to.lat)) * east ** 2
  return 2 * Math.asin(Math.sqrt(chord))
}
