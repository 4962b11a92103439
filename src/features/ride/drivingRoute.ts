import type { Value } from '@/common/api/call'
import { type MapPath, mapDriver } from '@/common/api/map'
import { accDiv } from '@/common/text/number'
import type { Point } from '@/map/types'

/** The way that a car drives between two points. */
export type Road = {
  /** Empty if the map service gives no steps. */
  polyline: Point[]
  /** The length in metres and the time in seconds, as the map service gives them. */
  distanceNum: Value
  durationNum: Value
  /** Kilometres with one decimal. Empty if unknown. */
  distance: string
  /** Minutes, rounded up. 0 if unknown. */
  duration: number
}

/** A point from a record, whose degrees may be numbers or texts. */
export const pointAt = (lat: Value, lng: Value): Point => ({ latitude: Number(lat), longitude: Number(lng) })

function pointsOf(polyline: string): Point[] {
  return polyline
    .split(';')
    .map((pair) => pair.split(','))
    .map(([lng = '', lat = '']) => ({ latitude: Number.parseFloat(lat), longitude: Number.parseFloat(lng) }))
    .filter(({ latitude, longitude }) => Number.isFinite(latitude + longitude))
}

export function roadOf({ distance, duration, steps }: MapPath): Road {
  const metres = Number.parseFloat(distance)
  return {
    polyline: (steps ?? []).flatMap(({ polyline }) => pointsOf(String(polyline))),
    distanceNum: distance,
    durationNum: duration,
    distance: Number.isNaN(metres) ? '' : accDiv(metres, 1000, 1).toFixed(1),
    duration: Math.ceil(Number(duration) / 60) || 0,
  }
}

/** The way by road between two points, or null if there is none for any reason. */
export async function getDrivingRoute(from: Point, to: Point): Promise<Road | null> {
  const textOf = ({ latitude, longitude }: Point) => `${longitude},${latitude}`
  const answer = await mapDriver(textOf(from), textOf(to)).catch(() => null)
  const path = answer?.route?.paths?.[0]
  return path ? roadOf(path) : null
}
