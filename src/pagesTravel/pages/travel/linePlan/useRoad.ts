import { computed, shallowRef, watch } from 'vue'
import { type FareEstimate, getEstimatedAmount } from '@/common/api/fare'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useNewest } from '@/common/loading/useNewest'
import { getAppLocation } from '@/common/phone/location'
import { type Road, getDrivingRoute, pointAt } from '@/features/ride/drivingRoute'
import { isSite } from '@/features/travel/bookingPages'
import type { SiteResult } from '@/features/travel/records'
import type { Point } from '@/map/types'
import type { Places } from './usePlaces'

const pointOf = (site: SiteResult) => (isSite(site) ? pointAt(site.location.lat, site.location.lng) : null)

/**
 * The road between the two places, and its fare. Both are dropped as soon as a place changes, so that an old fare is
 * never ordered.
 */
export function useRoad({ pickup, dropOff }: Pick<Places, 'pickup' | 'dropOff'>, isEstimated: () => boolean) {
  const [newestRoad, newestFare, newestSelf] = [useNewest(), useNewest(), useNewest()]
  const from = computed(() => pointOf(pickup.value))
  const to = computed(() => pointOf(dropOff.value))
  const planData = shallowRef<Road | null>(null)
  const estimateData = shallowRef<FareEstimate | null>(null)
  /** The phone's position. Nothing waits for it. */
  const self = shallowRef<Point | null>(null)

  /** The load that has failed, to be tried again. */
  let lost: (() => Promise<void>) | undefined

  async function locate() {
    const { code, data } = await newestSelf(getAppLocation())
    self.value = code === 1 ? pointAt(data.latitude, data.longitude) : null
  }

  async function initPlanData() {
    newestRoad.drop()
    lost = undefined
    planData.value = null
    if (!from.value || !to.value) return
    void locate()
    planData.value = await newestRoad(getDrivingRoute(from.value, to.value))
    if (!planData.value) lost = initPlanData
  }

  async function getOrderEstimatAmount() {
    newestFare.drop()
    estimateData.value = null
    if (!planData.value || !isEstimated()) return
    const [start, end] = [pickup.value.location, dropOff.value.location]
    const question = getEstimatedAmount({
      distance: planData.value.distanceNum,
      startLatitude: start.lat,
      startLongitude: start.lng,
      endLatitude: end.lat,
      endLongitude: end.lng,
    })
    const answer = await newestFare(question).catch(() => null)
    lost = answer ? undefined : getOrderEstimatAmount
    const { minAmount, maxAmount } = answer?.data ?? {}
    estimateData.value = minAmount && maxAmount ? { minAmount, maxAmount } : null
  }

  watch([planData, isEstimated], getOrderEstimatAmount, { flush: 'sync' })
  watch([from, to], initPlanData, { flush: 'sync', immediate: true })
  onShowOrChange(() => lost?.())
  return { from, to, self, planData, estimateData }
}
