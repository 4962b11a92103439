import type { Id } from '@/common/api/call'
import { createGoOrder } from '@/common/api/order'
import { getBaseUrl } from '@/common/env'
import { useOnward } from '@/common/use/useOnward'
import { useSending } from '@/common/use/useSending'
import { goWebview } from '@/common/util/openPages'
import { alert, hideLoading, showLoading } from '@/common/util/toast'
import { getDrivingRoute, pointAt } from '@/features/travel/drivingRoute'
import { t } from '@/locale'
import { pageUrl } from '@/shell/address'
import { onShow } from '@/shell/lifecycle'
import { LAST_NOTICE } from './noCar'
import type { NoCar } from './useNoCar'
import type { Order } from './useOrder'

/** The ordinary-taxi service, whose web pages take the ride page's place. */
export function useOrdinaryTaxi({ record }: Order, noCar: NoCar) {
  const { isHere } = useOnward()
  /** While another page lies on top, the way there waits for the passenger's return. */
  let due = ''

  function leaveFor(address: string) {
    due = address
    if (due && isHere()) void goWebview(due, false, 'redirectTo')
  }
  onShow(() => void Promise.resolve().then(() => leaveFor(due)))

  const { send: alsoCall } = useSending(async () => {
    const { id, lat, lon, toLat, toLon } = record.value!
    showLoading(t('ride.noCar.callLoad'))
    try {
      const road = await getDrivingRoute(pointAt(lat, lon), pointAt(toLat, toLon))
      if (!road) return alert(t('common.error.network'))
      // The radio call may have found its car, or ended, in the meantime.
      if (!noCar.type.value) return
      await createGoOrder({ tripDistance: road.distanceNum, tripDuration: road.durationNum, liveryId: id })
      noCar.isAlsoCalled.value = true
      if (noCar.type.value !== LAST_NOTICE) noCar.close()
    } finally {
      hideLoading()
    }
  })

  const host = getBaseUrl('kesto_url') ?? ''
  return {
    /** The radio call goes on searching. */
    alsoCall,
    open: () => leaveFor(pageUrl(host, { quvanoNoCarJumpFlag: 1 })),
    followRide: (orderNo?: Id) => leaveFor(pageUrl(`${host}/pagesTravel/pages/itinerary/Index`, { orderNo })),
  }
}

export type OrdinaryTaxi = ReturnType<typeof useOrdinaryTaxi>
