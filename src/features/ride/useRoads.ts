import { type Ref, computed, shallowRef, watch } from 'vue'
import type { AppConfig } from '@/common/api/config'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { reloadQuietly } from '@/common/reloadQuietly'
import type { Point } from '@/map/types'
import { usePage } from '@/shell/lifecycle'
import { type Road, getDrivingRoute, pointAt } from './drivingRoute'
import { type RideInfo, hasDropOff, isPickingUp } from './states'
import type { Tracking } from './useTracking'

/** Milliseconds after which a question is asked again if it has failed, and if there is no answer yet. */
const AFTER_FAILURE = 10_000
const PATIENCE = 30_000

/** A part of the way, from one stop to the next. */
type Leg = { question: string; countsUntil: number; road: Promise<Road | null> }

/**
 * The ways that the car still has to drive: to the pick-up, perhaps by way of another trip's end, or to the drop-off.
 */
export function useRoads(
  info: Readonly<Ref<RideInfo | undefined>>,
  { answer, car, otherTrip, arrivedAt }: Tracking,
  appConfig: Readonly<Ref<AppConfig>>,
) {
  const page = usePage()
  const roads = shallowRef<Road[]>([])
  const isUnderway = computed(() => info.value?.status === ORDER_STATUS.underway)

  function stopsAhead(): Point[] {
    if (!info.value) return []
    const { status, lat, lon, toLat, toLon } = info.value
    if (isUnderway.value) return hasDropOff(info.value) ? [pointAt(toLat, toLon)] : []
    if (!isPickingUp(status) || arrivedAt.value) return []
    const { preLat, preLon } = answer.value ?? {}
    const via = otherTrip.value === 'running' && preLat && preLon ? [pointAt(preLat, preLon)] : []
    return [...via, pointAt(lat, lon)]
  }

  const errand = computed(() => JSON.stringify([info.value?.id, stopsAhead()]))
  let legs: Leg[] = []
  let asked = 0
  let shown = 0

  /** Map services charge for each question. So the same leg is asked for once, for example while the car stands still. */
  function legBetween(from: Point, to: Point): Leg {
    const question = JSON.stringify([from, to])
    const now = Date.now()
    const earlier = legs.find((leg) => leg.question === question && now < leg.countsUntil)
    if (earlier) return earlier
    const leg = { question, countsUntil: now + PATIENCE, road: getDrivingRoute(from, to) }
    void leg.road.then((road) => (leg.countsUntil = road ? Infinity : now + AFTER_FAILURE))
    return leg
  }

  /**
   * Loads the ways. If that fails, the last ones stay. On a slow network an answer counts until a newer one has come.
   */
  async function askRoads() {
    const stops = stopsAhead()
    if (!car.value || stops.length === 0 || !page.visible.value) return
    const mine = ++asked
    const starts = [car.value.position, ...stops]
    legs = stops.map((stop, index) => legBetween(starts[index]!, stop))
    const found = await Promise.all(legs.map(({ road }) => road))
    if (mine < shown || !found.every((road) => road !== null)) return
    shown = mine
    roads.value = found
  }

  watch([errand, answer], ([now], [before]) => {
    if (now !== before) {
      roads.value = []
      shown = asked + 1
    }
    void reloadQuietly(askRoads)
  })

  const isDrawn = computed(() =>
    isUnderway.value
      ? Number(appConfig.value.orderEndpointMapPlan) === 1
      : info.value?.status === ORDER_STATUS.receiving,
  )
  return {
    all: computed(() => roads.value),
    drawn: computed(() => (isDrawn.value ? roads.value : [])),
    /** The rest of the trip. */
    planData: computed(() => (isUnderway.value ? roads.value[0] : undefined)),
  }
}
