import type { Padding, Pixel, Point } from './types'

const TILE = 256
const EQUATOR = 40_075_017

/** The place of a point, in pixels of the map of the whole world at a scale. */
export function project({ latitude, longitude }: Point, scale: number): Pixel {
  const size = TILE * 2 ** scale
  const sine = Math.sin((latitude * Math.PI) / 180)
  return { x: size * (longitude / 360 + 0.5), y: size * (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)) }
}

export function pixelsPerMetre(latitude: number, scale: number): number {
  return (TILE * 2 ** scale) / (EQUATOR * Math.cos((latitude * Math.PI) / 180))
}

/** The point at a place on the map of the whole world. */
export function unproject({ x, y }: Pixel, scale: number): Point {
  const size = TILE * 2 ** scale
  return {
    longitude: (x / size - 0.5) * 360,
    latitude: (Math.atan(Math.sinh((0.5 - y / size) * 2 * Math.PI)) * 180) / Math.PI,
  }
}

/** The smallest width and height that padding leaves of the map, in pixels. */
export const LEAST_ROOM = 80

/** The middle and the largest scale at which a map of some size shows all the points within its padding. */
export function fitting(points: Point[], size: { width: number; height: number }, padding: Padding, closest: number) {
  const { top, right, bottom, left } = padding
  const spots = points.map((point) => project(point, 0))
  const [xs, ys] = [spots.map(({ x }) => x), spots.map(({ y }) => y)]
  const [west, east, north, south] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)]
  const width = Math.max(LEAST_ROOM, size.width - left - right)
  const height = Math.max(LEAST_ROOM, size.height - top - bottom)
  const scale = Math.min(closest, Math.log2(Math.min(width / (east - west), height / (south - north))))
  const times = 2 ** scale
  const middle = {
    x: ((west + east) / 2) * times + (right - left) / 2,
    y: ((north + south) / 2) * times + (bottom - top) / 2,
  }
  return { middle: unproject(middle, scale), scale }
}
