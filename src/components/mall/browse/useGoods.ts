import { answerOf } from '@/common/answerOf'
import type { PageQuery } from '@/common/api/call'
import { lifeMaterialSaleList } from '@/common/api/mall'
import { usePagedList } from '@/common/loading/usePagedList'
import { useUpperParts } from '@/common/loading/useUpperParts'
import { onLoad } from '@/shell/lifecycle'
import { useCategories } from './useCategories'

type Options = {
  /** Scrolls to the first row, because another list begins. */
  showFirstRow: () => void
  /** The ids of the only category that the page shows, as in "12" or "12-34". */
  branch?: string
  /** The text that the passenger has searched for. */
  saleName?: () => string
}

/** The mall's goods, page by page, and the categories that filter them. */
export function useGoods({ showFirstRow, branch = '', saleName }: Options) {
  const upper = useUpperParts()
  const categories = useCategories(branch, upper, reload)
  const goods = usePagedList(getList, { upper })

  async function getList(page: PageQuery) {
    // The categories must be there first: they tell whether the branch exists.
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
