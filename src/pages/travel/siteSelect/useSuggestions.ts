import { computed, onScopeDispose, ref, watch } from 'vue'
import { mapInputtips } from '@/common/api/map'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useRecord } from '@/common/loading/useRecord'
import { MACAU, pioChange } from '@/features/travel/places/sites'

const SHORTEST = 2
const PAUSE = 800

/** The places for the typed text. They are loaded in the pauses of typing, or at once by the keyboard's search key. */
export function useSuggestions() {
  const searchKey = ref('')
  const places = useRecord(async () => pioChange((await mapInputtips({ city: MACAU, keywords: searchKey.value })).tips))
  const isSearching = computed(() => searchKey.value.length >= SHORTEST)
  let timer: ReturnType<typeof setTimeout>

  function search() {
    clearTimeout(timer)
    if (isSearching.value) void places.retry()
  }

  watch(searchKey, () => {
    clearTimeout(timer)
    // An empty result, or a failure, belonged to another text. Places belong to one too, once the text is cleared.
    if (places.state.value !== 'here' || !isSearching.value) places.clear()
    timer = setTimeout(search, PAUSE)
  })
  onScopeDispose(() => clearTimeout(timer))
  onShowOrChange(() => places.hasFailed.value && search())

  return { searchKey, places, isSearching, search }
}
