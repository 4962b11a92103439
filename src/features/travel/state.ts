import { computed, reactive, ref, shallowRef } from 'vue'
import type { AppConfig } from '@/common/api/config'
import type { FlightInfo } from '@/common/api/taxi'
import { TAB } from '@/features/ride/kinds'
import { t } from '@/locale'
import { MACAU } from '@/map/macau'
import type { MapHandle, Point } from '@/map/types'
import { usePage } from '@/shell/page'
import { useStore } from '@/store'
import { type AddressDetails, type SiteResult, noSite } from './records'

export type TravelOptions = {
  /** The page where a booking begins: INDEX for the home tab, MACAO for other pages. */
  pageFrom?: string
  /** False for a page that gets its places from the page before: it locates nothing and needs no map. */
  locates?: boolean
}

export const CITY_CENTRE = { lat: MACAU.latitude, lng: MACAU.longitude }
export const CITY_SCALE = 12
export const STREET_SCALE = 17
const AIRPORT = { lat: 22.154646, lng: 113.579532 }

/** The place where every ride from the airport begins. */
export function airportSite(config: AppConfig | null): SiteResult {
  const { macaoAirportLat: lat, macaoAirportLng: lng } = config ?? {}
  const location = lat && lng ? { lat: Number(lat), lng: Number(lng) } : AIRPORT
  const title = t('travel.travel.flight.fromText')
  return { title, address: title, scope: true, adCode: '820006', location }
}

/** The text while the pin's place has no name: the name is loading, or there is none. */
export const WAITING = { locating: 'travel.travel.tip.pickupLocation', unknown: 'travel.travel.tip.locationWait' }

/** The state that all parts of the taxi map share. */
export function createTravelState({ pageFrom = 'MACAO' }: TravelOptions) {
  const store = useStore()

  /** The place of the pin. The pin is lifted while a finger holds it, or while its place has no name. */
  const map = reactive({ ...CITY_CENTRE, scale: CITY_SCALE, moving: false })
  const tabIndex = ref<number>(TAB.now)
  const isAtAirport = computed(() => tabIndex.value === TAB.airport)

  const addressDetails = shallowRef<AddressDetails>({ result: noSite() })
  const flightAddress = computed<AddressDetails>(() => ({ result: airportSite(store.config) }))
  const airport = computed((): Point => {
    const { lat, lng } = flightAddress.value.result.location
    return { latitude: Number(lat), longitude: Number(lng) }
  })
  /** The place where the ride of the chosen tab begins. */
  const pickup = computed(() => (isAtAirport.value ? flightAddress : addressDetails).value.result)

  const waiting = ref(WAITING.locating)
  const hasAddress = computed(() => isAtAirport.value || (pickup.value.title !== '' && !map.moving))
  const address = computed(() => (hasAddress.value ? pickup.value.title : t(waiting.value)))

  const from = ref(pageFrom)
  const kestoNoCarJumpFlag = ref(0)

  return {
    page: usePage(),
    store,
    pageFrom: from,
    kestoNoCarJumpFlag,
    /** The beginning of a booking, for the next pages. */
    origin: () => ({ pageFrom: from.value, kestoNoCarJumpFlag: kestoNoCarJumpFlag.value || 0 }),
    aimType: ref<'start' | 'end'>('start'),
    map,
    mapView: shallowRef<MapHandle | null>(null),
    tabIndex,
    isAtAirport,
    fightParam: shallowRef<FlightInfo | null>(null),
    addressDetails,
    flightAddress,
    airport,
    pickup,
    toAddressDetail: shallowRef<SiteResult>(noSite()),
    isOpenGetOffAddress: computed(() => Number(store.config?.isOpenGetOffAddress) === 1),
    waiting,
    hasAddress,
    /** The pin's bubble and the pick-up box always say the same. */
    departureTopAddress: address,
    departureBottomAddress: address,
  }
}

export type TravelState = ReturnType<typeof createTravelState>
