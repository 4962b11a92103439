import { computed, reactive, ref, watch } from 'vue'
import { type CoachCity, type ExpressStation, getStations } from '@/common/api/coach'
import { useKeptInAddress } from '@/common/keeping/useKeptInAddress'
import { useExtra } from '@/common/loading/useExtra'
import { laterOf, within } from '@/features/coach/days'
import { readJourney } from '@/features/coach/handOver'
import {
  type ExpressCitySelection,
  HONG_KONG,
  type Journey,
  type Leg,
  MACAO,
  ONE_WAY,
  ROUND_TRIP,
  type Way,
  atStation,
  cityNameOf,
  reversed,
  stationsIn,
  withCityNames,
} from '@/features/coach/journey'
import { useDaysOnSale } from '@/features/coach/useDaysOnSale'
import { usePage } from '@/shell/lifecycle'

const endIn = (cityCode: CoachCity) => ({ cityCode, cityName: cityNameOf(cityCode), stationCode: '', stationName: '' })

const narrowed = (station: ExpressStation) => ({
  ...station,
  stationName: (station.stationName ?? '').replaceAll('（', '(').replaceAll('）', ')'),
})

/** The journey that the passenger plans. The way back is kept even while one way is chosen. */
export function usePlan() {
  const list = useExtra(async () => (await getStations()).data)
  const days = useDaysOnSale()
  /** The plan before a reload. */
  const { orderType, citys, returnCitys, startTime = '', returnTime = '' } = readJourney(usePage()) ?? {}
  const tabIndex = ref(orderType === ROUND_TRIP ? 1 : 0)
  const out: Leg = citys ? withCityNames(citys) : [endIn(MACAO), endIn(HONG_KONG)]
  const legs = reactive<Record<Way, Leg>>({
    go: out,
    return: returnCitys ? withCityNames(returnCitys) : reversed(out),
  })
  const dates = reactive<Record<Way, string>>({
    go: within(days.value, startTime),
    return: within(days.value, laterOf(startTime, returnTime)),
  })

  const stationsOf = (city: CoachCity) => stationsIn(list.record.value?.stations, city).map(narrowed)
  const isLoadStation = computed(() => legs.go.every(({ cityCode }) => stationsOf(cityCode).length > 0))
  const ways = computed<Way[]>(() => (tabIndex.value === 0 ? ['go'] : ['go', 'return']))

  const journey = computed<Journey>(() =>
    tabIndex.value === 0
      ? { citys: legs.go, startTime: dates.go, orderType: ONE_WAY }
      : {
          citys: legs.go,
          returnCitys: legs.return,
          startTime: dates.go,
          returnTime: dates.return,
          orderType: ROUND_TRIP,
        },
  )

  function reverseDirection() {
    Object.assign(legs, { go: reversed(legs.go), return: reversed(legs.return) })
  }

  /** Sets a date. Gives false for a return before the departure. */
  function setDate(way: Way, date: string): boolean {
    if (way === 'return' && date < dates.go) return false
    dates[way] = date
    dates.return = laterOf(dates.return, dates.go)
    return true
  }

  watch(isLoadStation, () => {
    /** Keeps the station if it still exists. */
    function atKnown(end: ExpressCitySelection) {
      const stations = stationsOf(end.cityCode)
      return atStation(end, stations.find(({ stationCode }) => stationCode === end.stationCode) ?? stations[0]!)
    }
    Object.assign(legs, { go: legs.go.map(atKnown), return: legs.return.map(atKnown) })
  })
  watch(days, (days) => Object.assign(dates, { go: within(days, dates.go), return: within(days, dates.return) }))
  useKeptInAddress(() => ({ data: journey.value }))

  return { tabIndex, ways, legs, dates, days, journey, isLoadStation, stationsOf, reverseDirection, setDate }
}

export type Plan = ReturnType<typeof usePlan>
