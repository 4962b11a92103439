import { type Ref, watch } from 'vue'
import type { usePagedList } from '@/common/loading/usePagedList'
import { pageScrollTo } from '@/shell/scroll'

/** Shows another tab's list from its top. The old rows stay until the first page has come or failed. */
export function useTabChange(tab: Ref<number>, pages: Pick<ReturnType<typeof usePagedList>, 'refresh'>) {
  watch(tab, () => {
    void pageScrollTo({ top: 0, duration: 0 })
    void pages.refresh({ isOther: true, lingers: true })
  })
}
