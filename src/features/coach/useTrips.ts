import { computed, ref, shallowRef } from 'vue'
import { type TripQuery, getTrains } from '@/common/api/coach'
import { useIndicator } from '@/common/use/useIndicator'
import { useNewest } from '@/common/use/useNewest'
import { throwFault } from '@/common/util/fault'

type Answer = Awaited<ReturnType<typeof getTrains>>['data']

/** The trips of one day between two stations. A search empties the list, and only its own answer fills it. */
export function useTrips() {
  const newest = useNewest()
  const withIndicator = useIndicator()
  const answer = shallowRef<Answer | null>(null)
  const state = ref<'unasked' | 'loading' | 'loaded' | 'failed'>('unasked')

  async function search(query: TripQuery) {
    answer.value = null
    state.value = 'loading'
    try {
      answer.value = (await newest(withIndicator(() => getTrains(query)))).data
      state.value = 'loaded'
    } catch (failure) {
      state.value = 'failed'
      throwFault(failure)
    }
  }

  return {
    trains: computed(() => answer.value?.trains ?? []),
    carType: computed(() => answer.value?.carType ?? ''),
    state,
    search,
  }
}
