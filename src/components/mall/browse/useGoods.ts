import type { PageQuery } from '@/common/api/call'
import { lifeMaterialSaleList } from '@/common/api/mall'
import { usePagedList } from '@/common/use/usePagedList'
import { useUpperParts } from '@/common/use/useUpperParts'
import { answerOf } from '@/common/util/answerOf'
import { onLoad } from '@/shell/lifecycle'
import { useCategories } from './useCategories'

type Options = {
  /** Another list begins at its first row. */
  showFirstRow: () => void
  /** The ids of the one category that the page shows, as in "12" or "12-34". */
  branch?: string
  /** What was searched for. */
  saleName?: () => string
}

/** The mall's goods, page by page, and the categories that narrow them. */
export function useGoods({ showFirstRow, branch = '', saleName }: Options) {
  const upper = useUpperParts()
  const categories = useCategories(branch, upper, reload)
  const goods = usePagedList(getList, { upper })

  async function getList(page: PageQuery) {
    // Only the categories tell whether there is such a branch.
    if (branch) await categories.load()
    const form = { ...(saleName && { saleName: saleName() }), typeId: categories.typeId.value, ...page }
    return answerOf(lifeMaterialSaleList(form))
  }

  function reload() {
    showFirstRow()
    void goods.refresh({ isOther: true })
  }

  onLoad(() => void goods.refresh())
  return { upper, goods, categories, reload }
}
