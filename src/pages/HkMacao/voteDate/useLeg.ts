import { type Ref, computed, ref, shallowRef } from 'vue'
import type { ExpressStation } from '@/common/api/coach'
import { type Leg, atStation, stationsIn, tripQueryOf, withCityNames } from '@/features/coach/journey'
import { useTrips } from '@/features/coach/useTrips'
import { offersOf } from './trips'

/** One way of the journey: its day, its stations, and the trips between them. */
export function useLeg(planned: Leg, day: string, stations: Readonly<Ref<ExpressStation[] | undefined>>) {
  const trips = useTrips(offersOf)
  const date = ref(day)
  const chosen = shallowRef(planned)

  const stationsAt = (side: 0 | 1) => stationsIn(stations.value, planned[side].cityCode)
  const stationAt = (side: 0 | 1) =>
    stationsAt(side).find(({ stationCode }) => stationCode === chosen.value[side].stationCode)

  /** A station that isn't in the list keeps its earlier name. */
  const ends = computed(
    () => withCityNames(chosen.value).map((end, side) => atStation(end, stationAt(side as 0 | 1) ?? end)) as Leg,
  )

  const search = (how?: { renews: boolean }) => trips.search(tripQueryOf(chosen.value, date.value), how)

  function setDate(next: string) {
    if (next === date.value && trips.loading.state.value !== 'failed') return
    date.value = next
    void search()
  }

  function switchStation(side: 0 | 1, station: ExpressStation) {
    chosen.value = chosen.value.map((end, at) => (at === side ? atStation(end, station) : end)) as Leg
    void search()
  }

  return {
    date,
    ends,
    trips: trips.loading,
    carType: trips.carType,
    search,
    setDate,
    stations: { stationsAt, stationAt, switchStation },
  }
}

export type LegChoice = ReturnType<typeof useLeg>
