import { computed } from 'vue'
import type { Id } from '@/common/api/call'
import { type KeywordQuery, getSearchKeyList } from '@/common/api/deals'
import { searchKeyLog } from '@/common/api/log'
import { useExtra } from '@/common/loading/useExtra'
import { rethrowBug } from '@/common/rethrowBug'
import { getLanguageText } from '@/common/text/text'
import { systemInfo } from '@/platform/system'
import type { Keyword } from './keywords'

export type SearchedBusiness = KeywordQuery['businessType']

const PLACES = { ticker: 1, hotTags: 2, searchPage: 3 } as const

/** Counts a search for a keyword. The answer doesn't matter. */
export const countKeyword = (id: Id) => void searchKeyLog(id).catch(rethrowBug)

/** The operator's keywords for a place, in the app's language. A keyword without words in it is left out. */
export function useKeywords(businessType: SearchedBusiness, place: keyof typeof PLACES) {
  const loading = useExtra(async () => {
    const { appVersion, platform } = systemInfo()
    const appType = platform === 'ios' ? 1 : 2
    const { data } = await getSearchKeyList({ type: PLACES[place], versionNo: `V${appVersion}`, appType, businessType })
    return data ?? []
  })
  const list = computed<Keyword[]>(() =>
    (loading.record.value ?? [])
      .map((record) => ({
        id: record.id,
        label: getLanguageText(record, 'searchKeyZhHant', 'searchKeyZhHans', 'searchKeyEn') || '',
      }))
      .filter(({ label }) => label),
  )
  return { list, loading, isLoaded: computed(() => loading.record.value !== undefined) }
}
