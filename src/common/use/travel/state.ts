import { computed, reactive, ref, shallowRef } from 'vue'
import type { FlightInfo } from '@/common/api/taxi'
import { t } from '@/locale'
import type { MapHandle } from '@/map/types'
import { usePage } from '@/shell/page'
import { useStore } from '@/store'
import { isSamePoint } from './naming'
import { type AddressDetails, type Place, type SiteResult, noSite } from './records'

export type TravelOptions = {
  /** Where a booking begins: INDEX on the home tab, MACAO on the other pages. */
  pageFrom?: string
  /** A page that is given its places locates nothing and needs no map. */
  locates?: boolean
}

/** The middle of Macau. */
const START = { lat: 22.185658, lng: 113.558631 }
export const CITY_SCALE = 12
export const STREET_SCALE = 17
/** Beside it, tab 0 calls a taxi now and tab 1 books one. */
export const AIRPORT_TAB = 2

const AIRPORT = { lat: 22.154646, lng: 113.579532 }
export const AIRPORT_NAME = 'travel.travel.flight.fromText'
export const WAITING = { locating: 'travel.travel.tip.pickupLocation', unknown: 'travel.travel.tip.locationWait' }

/** Whatever moves the pin begins a new turn; answers to questions of earlier turns change nothing. */
function createTurns() {
  let turn = 0
  return {
    begin: () => void turn++,
    /** Ask it again when the answer has come. */
    ticket() {
      const mine = turn
      return () => mine === turn
    },
  }
}

/** What the parts of the map behaviour share. */
export function createTravelState({ pageFrom = 'MACAO' }: TravelOptions) {
  const page = usePage()
  const store = useStore()

  const map = reactive({ ...START, scale: CITY_SCALE, moving: false })
  const mapView = shallowRef<MapHandle | null>(null)
  /** `back`: the next end of a move is the app's own. */
  const lastLocation: Place & { back: boolean } = { lat: 0, lng: 0, back: false }

  const addressDetails = shallowRef<AddressDetails>({ result: noSite() })
  const toAddressDetail = shallowRef<SiteResult>(noSite())
  const flightAddress = computed<AddressDetails>(() => {
    const { macaoAirportLat: lat, macaoAirportLng: lng } = store.config ?? {}
    const location = lat && lng ? { lat: Number(lat), lng: Number(lng) } : AIRPORT
    return { result: { title: t(AIRPORT_NAME), address: t(AIRPORT_NAME), scope: true, adCode: '820006', location } }
  })

  /** A place's name, or the key of what is told while there is none. */
  const shownAddress = ref('')
  const address = computed(() => (shownAddress.value ? t(shownAddress.value) : ''))

  function remember({ lat, lng }: Place) {
    Object.assign(lastLocation, { lat, lng })
  }

  /** Jumps; without a map yet, it begins there. */
  function moveMap({ lat, lng }: Place, scale = map.scale) {
    Object.assign(map, { lat: Number(lat), lng: Number(lng), scale })
    mapView.value?.moveTo({ latitude: map.lat, longitude: map.lng }, scale)
  }

  /** Jumps to a pick-up that is known: the end of this move asks for no name. */
  function moveBack(place: Place) {
    if (!Number(place.lat)) return
    lastLocation.back = mapView.value !== null
    moveMap(place)
  }

  const kestoNoCarJumpFlag = ref(0)
  /** Where a booking began, for the pages that it goes on to. */
  const origin = () => ({ pageFrom, kestoNoCarJumpFlag: kestoNoCarJumpFlag.value || 0 })

  return {
    page,
    store,
    turns: createTurns(),
    origin,
    aimType: ref<'start' | 'end'>('start'),
    tabIndex: ref(0),
    kestoNoCarJumpFlag,
    fightParam: shallowRef<FlightInfo | null>(null),
    map,
    mapView,
    lastLocation,
    addressDetails,
    toAddressDetail,
    flightAddress,
    shownAddress,
    /** The pin's bubble and the pick-up box always say the same. */
    departureTopAddress: address,
    departureBottomAddress: address,
    hasAddress: computed(() => !['', WAITING.locating, WAITING.unknown].includes(shownAddress.value)),
    isOpenGetOffAddress: computed(() => Number(store.config?.isOpenGetOffAddress) === 1),
    remember,
    isLast: (place: Place) => isSamePoint(lastLocation, place),
    moveMap,
    moveBack,
  }
}

export type TravelState = ReturnType<typeof createTravelState>
