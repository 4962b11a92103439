import type { LiveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { type Road, pointAt } from '@/features/ride/drivingRoute'
import { hasBoarded, hasDropOff, isOnTheRoad, isPickingUp } from '@/features/ride/states'
import { LEAST_ROOM } from '@/map/mercator'
import type { Point } from '@/map/types'

/** The markers on the map, and the part of the map that the passenger needs to see now. */
export type Scene = {
  /** While the name stays the same, the map moves only when it must. */
  name: string
  pickup: Point
  dropOff?: Point
  car?: Point
  /** The marker whose callout hangs below it, to make room for the other one. */
  hanging?: 'pickup' | 'dropOff' | 'car'
  /** The points to show. A single one becomes the map's middle. */
  focus: Point[]
}

type News = { car?: Point; hasArrived?: boolean; roads?: Road[] }

const { underway, unpaid, finish } = ORDER_STATUS

/** Distances in degrees. Within about 15 m the car is at the place, and within 150 m their callouts would meet. */
const [AT, NEAR] = [0.00015, 0.0015]

/**
 * The marker with the hanging callout: the southern one of the car and its place. Ahead of a car that is still to come,
 * the road stays free too.
 */
function hangingOf(car: Point, place: Point, name: 'pickup' | 'dropOff', isComing: boolean): Scene['hanging'] {
  const north = car.latitude - place.latitude
  const isNear = Math.abs(north) < NEAR && Math.abs(car.longitude - place.longitude) < 3 * NEAR
  if (north < -AT) return isNear || isComing ? 'car' : undefined
  return isNear ? name : undefined
}

export function sceneOf(order: LiveryOrder, { car, hasArrived, roads = [] }: News): Scene {
  const { id, status, lat, lon, toLat, toLon } = order
  const pickup = pointAt(lat, lon)
  const showsDropOff = hasDropOff(order) && (hasArrived || hasBoarded(status))
  const dropOff = showsDropOff ? pointAt(toLat, toLon) : undefined

  function focusOf(): Point[] {
    if (status === finish && dropOff) return [pickup, dropOff]
    if (car && (status === underway || status === unpaid)) return [car]
    if (car && isOnTheRoad(status)) return [pickup, car, ...roads.flatMap(({ polyline }) => polyline)]
    return [pickup]
  }

  const shownCar = isOnTheRoad(status) ? car : undefined
  return {
    name: [id, status, Boolean(car), Boolean(hasArrived), roads.length].join(),
    pickup,
    dropOff,
    car: shownCar,
    hanging:
      shownCar &&
      (hangingOf(shownCar, pickup, 'pickup', isPickingUp(status)) ??
        (dropOff && hangingOf(shownCar, dropOff, 'dropOff', false))),
    focus: focusOf(),
  }
}

/** The px that a callout needs beside its place, and a marker without one. */
export const CALLOUT_ROOM = 110
const MARKER_ROOM = 26

/** The px to keep free above and below the points. Under a high panel the place's callout is cut before the car's. */
export function edgesOf({ hanging }: Pick<Scene, 'hanging'>, freeHeight: number) {
  const within = (room: number) => Math.max(MARKER_ROOM, Math.min(CALLOUT_ROOM, room))
  const ofCar = within(freeHeight - LEAST_ROOM - MARKER_ROOM)
  const ofPlace = within(freeHeight - LEAST_ROOM - ofCar)
  return hanging === 'car' ? { top: ofPlace, bottom: ofCar } : { top: ofCar, bottom: ofPlace }
}
