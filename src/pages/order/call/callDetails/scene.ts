import type { LiveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/order'
import { hasDropOff, isOnTheRoad, isPickingUp } from '@/features/ride/states'
import { type Road, pointAt } from '@/features/travel/drivingRoute'
import type { Point } from '@/map/types'

/** What stands on the map, and what of it the passenger needs to see now. */
export type Scene = {
  /** While it stays the same the map moves only when it must. */
  name: string
  pickup: Point
  dropOff?: Point
  car?: Point
  /** One point is the map's middle; several are fitted into it. */
  focus: Point[]
}

type News = { car?: Point; hasArrived?: boolean; roads?: Road[] }

const { underway, unpaid, finish } = ORDER_STATUS
const AFTER_BOARDING: number[] = [underway, unpaid, finish]

export function sceneOf(order: LiveryOrder, { car, hasArrived, roads = [] }: News): Scene {
  const { id, status, lat, lon, toLat, toLon } = order
  const pickup = pointAt(lat, lon)
  const showsDropOff = hasDropOff(order) && (hasArrived || AFTER_BOARDING.includes(status))
  const dropOff = showsDropOff ? pointAt(toLat, toLon) : undefined

  function focusOf(): Point[] {
    if (status === finish && dropOff) return [pickup, dropOff]
    if (car && (status === underway || status === unpaid)) return [car]
    if (car && isPickingUp(status)) return [pickup, car, ...roads.flatMap(({ polyline }) => polyline)]
    return [pickup]
  }

  return {
    name: [id, status, Boolean(car), Boolean(hasArrived), roads.length].join(),
    pickup,
    dropOff,
    car: isOnTheRoad(status) ? car : undefined,
    focus: focusOf(),
  }
}
