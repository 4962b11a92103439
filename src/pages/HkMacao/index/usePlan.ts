import { computed, reactive, ref, watch } from 'vue'
import { type CoachCity, type ExpressStation, getStations } from '@/common/api/coach'
import { useAnswer } from '@/common/use/useAnswer'
import { laterOf, within } from '@/features/coach/days'
import {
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
} from '@/features/coach/journey'
import { useDaysOnSale } from '@/features/coach/useDaysOnSale'
import { onLoad } from '@/shell/lifecycle'

const endIn = (cityCode: CoachCity) => ({ cityCode, cityName: cityNameOf(cityCode), stationCode: '', stationName: '' })

const narrowed = (station: ExpressStation) => ({
  ...station,
  stationName: (station.stationName ?? '').replaceAll('（', '(').replaceAll('）', ')'),
})

/** The journey that the passenger plans. The way back is kept even while one way is chosen. */
export function usePlan() {
  const list = useAnswer(() => getStations())
  const days = useDaysOnSale()
  const tabIndex = ref(0)
  const out: Leg = [endIn(MACAO), endIn(HONG_KONG)]
  const legs = reactive<Record<Way, Leg>>({ go: out, return: reversed(out) })
  const dates = reactive<Record<Way, string>>({ go: days.value[0]!.date, return: days.value[0]!.date })

  const stationsOf = (city: CoachCity) => stationsIn(list.data.value?.stations, city).map(narrowed)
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
    const atFirst = (leg: Leg) => leg.map((end) => atStation(end, stationsOf(end.cityCode)[0]!))
    Object.assign(legs, { go: atFirst(legs.go), return: atFirst(legs.return) })
  })
  watch(days, (days) => Object.assign(dates, { go: within(days, dates.go), return: within(days, dates.return) }))
  onLoad(list.load)

  return { tabIndex, ways, legs, dates, days, journey, isLoadStation, stationsOf, reverseDirection, setDate }
}

export type Plan = ReturnType<typeof usePlan>
