import { type InjectionKey, computed, inject, provide } from 'vue'
import { keepAsking } from '@/common/loading/keepAsking'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { onLoad, usePage } from '@/shell/lifecycle'
import { useStore } from '@/store'
import { actionsOf } from './actions'
import { plateOf } from './car'
import type { CallDetailsInfo } from './link'
import { panelOf, phaseOf } from './states'
import { useCancelling } from './useCancelling'
import { useNoCar } from './useNoCar'
import { useOrder } from './useOrder'
import { useOrdinaryTaxi } from './useOrdinaryTaxi'
import { useRoads } from './useRoads'
import { useSearch } from './useSearch'
import { useTracking } from './useTracking'

function createRide(link: CallDetailsInfo) {
  const store = useStore()
  const appConfig = computed(() => store.config ?? {})
  const order = useOrder(link)
  const noCar = useNoCar(order, appConfig)
  const { record } = order
  const phase = computed(() => record.value && phaseOf(record.value))
  const panel = computed(() => record.value && panelOf(record.value))

  const ordinaryTaxi = useOrdinaryTaxi({ order, phase, noCar })
  const search = useSearch({ order, phase, noCar, ordinaryTaxi })
  /** The order as the page shows it. Undefined before the first load. */
  const info = computed(() => record.value && { ...record.value, carNumber: plateOf(record.value, search.plate.value) })
  const cancelling = useCancelling({ order, search, noCar, ordinaryTaxi })
  const tracking = useTracking(order, appConfig)
  const roads = useRoads(info, tracking, appConfig)
  const actions = actionsOf(() => info.value!, Boolean(link.isShare))

  const page = usePage()
  onLoad(() => void keepAsking(store.getConfig, () => !page.isClosed))
  // A load shows the indicator only while the page is empty, so that a visible ride can be used.
  onShowOrChange(() => order.reload({ withIndicator: !record.value }))

  return { appConfig, info, phase, panel, order, noCar, ordinaryTaxi, search, cancelling, tracking, roads, actions }
}

export type Ride = ReturnType<typeof createRide>
const rideKey: InjectionKey<Ride> = Symbol('ride')

/**
 * A taxi order from the search for a car to its end. All its timers run on while the page is hidden, and end with the
 * page.
 */
export function useRide(link: CallDetailsInfo): Ride {
  const ride = createRide(link)
  provide(rideKey, ride)
  return ride
}

/** The ride of the page that holds the calling component. */
export function useRideHere(): Ride {
  const ride = inject(rideKey, null)
  if (!ride) throw new Error('This component belongs into the ride page.')
  return ride
}
