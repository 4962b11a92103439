import { type Ref, computed, ref, shallowRef } from 'vue'
import type { ExpressStation } from '@/common/api/coach'
import { type Leg, atStation, stationsIn, tripQueryOf, withCityNames } from '@/features/coach/journey'
import { useTrips } from '@/features/coach/useTrips'
import { offersOf } from './trips'

/** One way of the journey: its day, its stations, and the trips for just these. */
export function useLeg(planned: Leg, day: string, stations: Readonly<Ref<ExpressStation[] | undefined>>) {
  const trips = useTrips(offersOf)
  const date = ref(day)
  const chosen = shallowRef(planned)
  /** Where the wheels stand. It counts from the confirmation on, and outlasts a cancelled sheet. */
  const wished = shallowRef(planned)

  const stationsAt = (side: 0 | 1) => stationsIn(stations.value, planned[side].cityCode)
  const stationAt = (side: 0 | 1) =>
    stationsAt(side).find(({ stationCode }) => stationCode === chosen.value[side].stationCode)

  /** A station that the list lacks keeps the name it came with. */
  const ends = computed(
    () => withCityNames(chosen.value).map((end, side) => atStation(end, stationAt(side as 0 | 1) ?? end)) as Leg,
  )

  const search = (how?: { renews: boolean }) => trips.search(tripQueryOf(chosen.value, date.value), how)

  function setDate(next: string) {
    if (next === date.value && trips.loading.state.value !== 'failed') return
    date.value = next
    void search()
  }

  function wish(side: 0 | 1, station: ExpressStation) {
    wished.value = wished.value.map((end, at) => (at === side ? atStation(end, station) : end)) as Leg
  }

  function switchStation() {
    chosen.value = wished.value
    void search()
  }

  const forgetWishes = () => void (wished.value = chosen.value)

  return {
    date,
    ends,
    trips: trips.loading,
    carType: trips.carType,
    search,
    setDate,
    stations: { wished, stationsAt, stationAt, wish, switchStation, forgetWishes },
  }
}

export type LegChoice = ReturnType<typeof useLeg>
