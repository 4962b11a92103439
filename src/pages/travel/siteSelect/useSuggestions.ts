import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { mapInputtips } from '@/common/api/map'
import { useNewest } from '@/common/use/useNewest'
import { MACAU, pioChange } from '@/features/travel/places/sites'
import type { SiteResult } from '@/features/travel/records'

const SHORTEST = 2
const PAUSE = 800

/** Places for what is typed, asked for in the pauses of typing. */
export function useSuggestions() {
  const newest = useNewest()
  const searchKey = ref('')
  const searchList = shallowRef<SiteResult[]>([])
  const isSearching = computed(() => searchKey.value.length >= SHORTEST)
  let timer: ReturnType<typeof setTimeout>

  /** A search that fails leaves the list as it is. */
  async function search(keywords: string) {
    const answer = await newest(mapInputtips({ city: MACAU, keywords })).catch(() => null)
    if (answer) searchList.value = pioChange(answer.tips)
  }

  watch(searchKey, (keywords) => {
    clearTimeout(timer)
    if (isSearching.value) timer = setTimeout(search, PAUSE, keywords)
  })
  onScopeDispose(() => clearTimeout(timer))

  return { searchKey, searchList, isSearching }
}
