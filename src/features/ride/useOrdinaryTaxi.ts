import { type Ref, computed, ref, watch } from 'vue'
import type { Id } from '@/common/api/call'
import { createGoOrder, isKestoLine, orderTabConfig } from '@/common/api/order'
import { getBaseUrl } from '@/common/env'
import { isUnanswered } from '@/common/request'
import { useIndicator } from '@/common/use/useIndicator'
import { useOnward } from '@/common/use/useOnward'
import { useSending } from '@/common/use/useSending'
import { keepAsking } from '@/common/util/keepAsking'
import { goWebview } from '@/common/util/openPages'
import { alert } from '@/common/util/toast'
import { getDrivingRoute, pointAt } from '@/features/travel/map/drivingRoute'
import { t } from '@/locale'
import { systemInfo } from '@/platform/system'
import { pageUrl } from '@/shell/address'
import { onShow, usePage } from '@/shell/lifecycle'
import { useStore } from '@/store'
import { LAST_NOTICE } from './noCar'
import type { Phase } from './states'
import type { NoCar } from './useNoCar'
import type { Order } from './useOrder'

type Parts = { order: Order; phase: Readonly<Ref<Phase | undefined>>; noCar: NoCar }

/** The home tab tells whether the service is open; a ride that was opened by a push message or a reload asks itself. */
function useIsOpen(phase: Parts['phase']) {
  const [store, page] = [useStore(), usePage()]
  const isListed = ref(false)
  const isUnknown = () => phase.value === 'finding' && !store.isKestoTaxi && !page.isClosed

  async function ask() {
    const query = { appVersion: `V${systemInfo().appVersion}`, indexShow: 1 } as const
    const answer = await keepAsking(() => orderTabConfig(query), isUnknown)
    if (answer) isListed.value = (answer.data ?? []).some(isKestoLine)
  }
  watch(phase, ask)
  return computed(() => store.isKestoTaxi || isListed.value)
}

/** The ordinary-taxi service, whose web pages take the ride page's place. */
export function useOrdinaryTaxi({ order: { record }, phase, noCar }: Parts) {
  const isOpen = useIsOpen(phase)
  const { isHere } = useOnward()
  const withIndicator = useIndicator()
  /** While another page lies on top, the way there waits for the passenger's return. */
  let due = ''

  function leaveFor(address: string) {
    due = address
    if (due && isHere()) void goWebview(due, false, 'redirectTo')
  }
  onShow(() => void Promise.resolve().then(() => leaveFor(due)))

  const { send: alsoCall } = useSending(async () => {
    const { id, lat, lon, toLat, toLon } = record.value!
    await withIndicator(async () => {
      const road = await getDrivingRoute(pointAt(lat, lon), pointAt(toLat, toLon))
      if (!road) return alert(t('common.error.network'))
      // The radio call may have found its car, or ended, in the meantime.
      if (!noCar.type.value) return
      const asked = { tripDistance: road.distanceNum, tripDuration: road.durationNum, liveryId: id }
      await createGoOrder(asked).catch((failure) => {
        // It may be on its way all the same, and a second one isn't offered.
        if (isUnanswered(failure)) noCar.noteAlsoCalled(id)
        throw failure
      })
      noCar.noteAlsoCalled(id)
      if (noCar.type.value !== LAST_NOTICE) noCar.close()
    }, t('ride.noCar.callLoad'))
  })

  const host = getBaseUrl('kesto_url') ?? ''
  return {
    isOffered: computed(() => isOpen.value && !noCar.isAlsoCalled.value),
    /** The radio call goes on searching. */
    alsoCall,
    open: () => leaveFor(pageUrl(host, { quvanoNoCarJumpFlag: 1 })),
    followRide(orderNo?: Id) {
      noCar.noteAlsoCalled('')
      leaveFor(pageUrl(`${host}/pagesTravel/pages/itinerary/Index`, { orderNo }))
    },
  }
}

export type OrdinaryTaxi = ReturnType<typeof useOrdinaryTaxi>
