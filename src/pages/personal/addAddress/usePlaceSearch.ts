import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { mapInputtips } from '@/common/api/map'
import { useNewest } from '@/common/loading/useNewest'
import { MACAU, pioChange } from '@/features/travel/places/sites'
import type { SiteResult } from '@/features/travel/records'

const PAUSE = 500

/**
 * The places in Macau that fit the typed text; none before the first answer. If the field is emptied or a search fails,
 * the last ones stay.
 */
export function usePlaceSearch() {
  const newest = useNewest()
  const searchKey = ref('')
  const searchList = shallowRef<SiteResult[]>()
  let timer: ReturnType<typeof setTimeout>

  async function search(keywords: string) {
    const answer = await newest(mapInputtips({ city: MACAU, keywords })).catch(() => null)
    if (answer?.info === 'OK') searchList.value = pioChange(answer.tips)
  }

  watch(searchKey, (keywords) => {
    newest.drop()
    clearTimeout(timer)
    // An empty result belonged to another text.
    if (!searchList.value?.length) searchList.value = undefined
    if (keywords) timer = setTimeout(search, PAUSE, keywords)
  })
  onScopeDispose(() => clearTimeout(timer))

  return { searchKey, searchList }
}
