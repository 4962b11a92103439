import { type Ref, watch } from 'vue'
import type { usePagedList } from '@/common/use/usePagedList'
import { pageScrollTo } from '@/shell/scroll'

/** Another tab's list starts at its top. The rows in sight stay until its first page has come or failed. */
export function useTabChange(tab: Ref<number>, pages: Pick<ReturnType<typeof usePagedList>, 'refresh'>) {
  watch(tab, () => {
    void pageScrollTo({ top: 0, duration: 0 })
    void pages.refresh({ isOther: true, lingers: true })
  })
}
