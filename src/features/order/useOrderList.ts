import { computed, shallowRef } from 'vue'
import { answerOf } from '@/common/answerOf'
import type { Value } from '@/common/api/call'
import { onLateChange } from '@/common/loading/onShowOrChange'
import { usePagedList } from '@/common/loading/usePagedList'
import { reloadQuietly } from '@/common/reloadQuietly'
import { storedUser } from '@/common/token'
import { onHide, onReachBottom, onShow } from '@/shell/lifecycle'
import { pageScrollTo } from '@/shell/scroll'
import { useStore } from '@/store'
import { ALL, LIST, type ListQuery, getOrderList, rowsOf, withChange } from './lists'
import { onRowChange } from './rowChanges'

/** The `type` of passengers whose earlier rides the dispatch system keeps. */
const WITH_HISTORY = 2

/**
 * The orders of a business under a filter. The page calls `refresh`. While `mayAsk` gives false the list stays empty.
 */
export function useOrderList(mayAsk: () => boolean = () => true) {
  const store = useStore()
  const form = shallowRef<ListQuery>({ searchType: '', searchStatus: ALL })
  const pages = usePagedList((page) => answerOf(getOrderList(form.value, page, (storedUser() ?? store.user)?.id)), {
    followsPage: false,
  })
  const rows = computed(() => rowsOf(form.value.searchType, pages.rows.value))
  const hasHistory = computed(() => form.value.searchType === LIST.taxi && Number(store.user?.type) === WITH_HISTORY)

  /** The passenger has left the list since it was last loaded. */
  let wasAway = false

  const refresh: typeof pages.refresh = async (how) => (mayAsk() ? pages.refresh(how) : pages.clear())

  function open(query: ListQuery) {
    wasAway = false
    form.value = query
    void refresh({ isOther: true })
  }

  /**
   * Renews the rows at each return, since passengers order twice when the list is old. After a failure the rows stay.
   */
  function catchUp() {
    if (wasAway && mayAsk()) void pages.reload()
    wasAway = false
  }

  function chooseFilter(searchStatus: Value) {
    form.value = { ...form.value, searchStatus }
    void pageScrollTo({ duration: 0 })
    void refresh({ isOther: true, lingers: true })
  }

  onShow(() => void reloadQuietly(store.getUser))
  onHide(() => (wasAway = true))
  onLateChange(() => mayAsk() && pages.reload())
  onRowChange((change) => (pages.rows.value = withChange(form.value.searchType, pages.rows.value, change)))
  onReachBottom(() => void (pages.isLoaded.value && pages.loadMore()))

  return { form, pages, rows, hasHistory, open, chooseFilter, refresh, catchUp }
}
