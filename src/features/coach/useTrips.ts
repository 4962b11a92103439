import { computed, shallowRef } from 'vue'
import { type ExpressTrain, type TripQuery, getTrains } from '@/common/api/coach'
import { useLoadState } from '@/common/loading/loadState'
import { useNewest } from '@/common/loading/useNewest'
import { rethrowBug } from '@/common/rethrowBug'

type Answer = Awaited<ReturnType<typeof getTrains>>['data']

/**
 * The trips of a day between two stations, converted by `read`. A new search empties the list, and only its own answer
 * fills it. A search that renews the list leaves the old trips in sight until then.
 */
export function useTrips<Trip>(read: (trains: ExpressTrain[]) => Trip[]) {
  const newest = useNewest()
  const answer = shallowRef<Answer | null>(null)
  const trips = computed(() => read(answer.value?.trains ?? []))
  const { state, refusal, begin, end, endFailed } = useLoadState(() => trips.value.length > 0)
  let last: TripQuery

  async function search(query: TripQuery, { renews = false } = {}) {
    last = query
    if (!renews) answer.value = null
    begin()
    try {
      answer.value = (await newest(getTrains(query))).data
      end()
    } catch (failure) {
      endFailed(failure)
      rethrowBug(failure)
    }
  }

  return {
    loading: { record: trips, state, refusal, retry: () => search(last) },
    carType: computed(() => answer.value?.carType ?? ''),
    search,
  }
}
