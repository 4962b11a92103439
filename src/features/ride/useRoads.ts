import { type Ref, computed, shallowRef, watch } from 'vue'
import type { AppConfig } from '@/common/api/config'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { reloadQuietly } from '@/common/sending/reload'
import type { Point } from '@/map/types'
import { usePage } from '@/shell/lifecycle'
import { type Road, getDrivingRoute, pointAt } from './drivingRoute'
import { type RideInfo, hasDropOff, isPickingUp } from './states'
import type { Tracking } from './useTracking'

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
  let asked = 0
  let shown = 0

  /**
   * Loads the ways. If that fails, the last ones stay. On a slow network an answer counts until a newer one has come.
   */
  async function askRoads() {
    const stops = stopsAhead()
    if (!car.value || stops.length === 0 || !page.visible.value) return
    const mine = ++asked
    const starts = [car.value.position, ...stops]
    const found = await Promise.all(stops.map((stop, index) => getDrivingRoute(starts[index]!, stop)))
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
