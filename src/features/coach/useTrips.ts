import { computed, ref, shallowRef } from 'vue'
import { type TripQuery, getTrains } from '@/common/api/coach'
import { useNewest } from '@/common/use/useNewest'
import { throwFault } from '@/common/util/fault'
import { hideLoading, showLoading } from '@/common/util/toast'
import { onUnload } from '@/shell/lifecycle'

type Answer = Awaited<ReturnType<typeof getTrains>>['data']

/** The trips of one day between two stations. A search empties the list, and only its own answer fills it. */
export function useTrips() {
  const newest = useNewest()
  const answer = shallowRef<Answer | null>(null)
  const state = ref<'unasked' | 'loading' | 'loaded' | 'failed'>('unasked')

  async function search(query: TripQuery) {
    answer.value = null
    state.value = 'loading'
    showLoading()
    try {
      answer.value = (await newest(getTrains(query))).data
      state.value = 'loaded'
    } catch (failure) {
      state.value = 'failed'
      throwFault(failure)
    } finally {
      hideLoading()
    }
  }

  onUnload(() => state.value === 'loading' && hideLoading())
  return {
    trains: computed(() => answer.value?.trains ?? []),
    carType: computed(() => answer.value?.carType ?? ''),
    state,
    search,
  }
}
