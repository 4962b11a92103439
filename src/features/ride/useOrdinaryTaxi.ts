import { type Ref, computed, ref, watch } from 'vue'
import type { Id } from '@/common/api/call'
import { createGoOrder, isKestoLine, orderTabConfig } from '@/common/api/order'
import { getBaseUrl } from '@/common/env'
import { keepAsking } from '@/common/loading/keepAsking'
import { goWebview } from '@/common/opening/openPages'
import { isUnanswered } from '@/common/request'
import { useIndicator } from '@/common/sending/useIndicator'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { t } from '@/locale'
import { systemInfo } from '@/platform/system'
import { pageUrl } from '@/shell/address'
import { onShow, usePage } from '@/shell/lifecycle'
import { useStore } from '@/store'
import { getDrivingRoute, pointAt } from './drivingRoute'
import { LAST_NOTICE } from './noCar'
import { noteLeaving } from './served'
import { NO_DROP_OFF, type Phase, hasDropOff } from './states'
import type { NoCar } from './useNoCar'
import type { Order } from './useOrder'

type Parts = { order: Order; phase: Readonly<Ref<Phase | undefined>>; noCar: NoCar }

/**
 * Whether the ordinary-taxi service is open. The home tab usually knows. After a reload, or if a push message has
 * opened the ride, this asks the back end.
 */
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

/** The ordinary-taxi service, whose web pages replace the ride page. */
export function useOrdinaryTaxi({ order: { record }, phase, noCar }: Parts) {
  const isOpen = useIsOpen(phase)
  const { isHere } = useOnward()
  const withIndicator = useIndicator()
  /** The web page to open. While another page lies on top, this waits for the passenger's return. */
  let due = ''

  function leaveFor(address: string) {
    due = address
    if (due && isHere()) void goWebview(due, false, 'redirectTo')
  }
  onShow(() => void Promise.resolve().then(() => leaveFor(due)))

  const { send: alsoCall } = useSending(async () => {
    const { id, lat, lon } = record.value!
    // The record of an order without a drop-off may name no place for it.
    const { toLat, toLon } = hasDropOff(record.value!) ? record.value! : NO_DROP_OFF
    await withIndicator(async () => {
      const road = await getDrivingRoute(pointAt(lat, lon), pointAt(toLat, toLon))
      if (!road) return alert(t('common.error.network'))
      // The radio call may have found its car, or ended, in the meantime.
      if (!noCar.type.value) return
      const asked = { tripDistance: road.distanceNum, tripDuration: road.durationNum, liveryId: id }
      await createGoOrder(asked).catch((failure) => {
        // An ordinary taxi may be on its way although the answer was lost, so no second one is offered.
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
    /** Calls an ordinary taxi as well, while the radio call goes on searching. */
    alsoCall,
    open: () => leaveFor(pageUrl(host, { quvanoNoCarJumpFlag: 1 })),
    followRide(orderNo?: Id) {
      noteLeaving()
      noCar.noteAlsoCalled('')
      leaveFor(pageUrl(`${host}/pagesTravel/pages/itinerary/Index`, { orderNo }))
    },
  }
}

export type OrdinaryTaxi = ReturnType<typeof useOrdinaryTaxi>
