import { computed, ref, shallowRef } from 'vue'
import { refusalOf } from '@/common/answers'
import { inBackground } from '@/common/request'
import { rethrowBug } from '@/common/rethrowBug'
import { patienceNow } from '@/common/slowLine'
import { onPullDownRefresh, onReachBottom, usePage } from '@/shell/lifecycle'
import type { LoadState } from './loadState'
import { useSecondTry } from './useSecondTry'
import type { UpperParts } from './useUpperParts'

type PageQuery = { pageNum: number; pageSize: number }
type PageOfRows<Row> = { rows?: Row[] | null; total?: number | string | null }
export type ListOptions = {
  pageSize?: number
  /**
   * If false, the list ignores the page's pull-down and bottom. A page with several lists calls `refresh` and
   * `loadMore` itself.
   */
  followsPage?: boolean
  /** The parts over the rows, which come first. */
  upper?: UpperParts
}

/** Milliseconds after which a renewal of the rows in sight is given up, since the next page waits for it. */
const PATIENCE = 20_000

/** The text of the line under a list. */
export type LoadStatus = 'loadmore' | 'loading' | 'nomore'

/**
 * A list that comes page by page. `QvLoad` draws it, or says why there are no rows. The page's pull-down gesture loads
 * the list anew, and its bottom loads the next page.
 *
 *     const { rows, status, reload, refresh } = usePagedList((page) => orderList({ ...page, searchStatus: tab.value }))
 *     onShowOrChange(reload)
 *     watch(tab, () => refresh({ isOther: true }))
 */
export function usePagedList<Row>(
  load: (query: PageQuery) => Promise<PageOfRows<Row>>,
  { pageSize = 10, followsPage = true, upper }: ListOptions = {},
) {
  const page = usePage()
  const rows = shallowRef<Row[]>([])
  const total = ref(0)
  /** False until the first answer. Before that an empty list may still get rows. */
  const isLoaded = ref(false)
  const isLoading = ref(false)
  const isComplete = ref(false)
  /** The last load failed. */
  const hasFailed = ref(false)
  const refusal = ref('')
  /** The rows in sight belong to an earlier list and stay only until the new ones come. */
  let isLingering = false
  let lastPage = 0
  let newest = 0
  /** The passenger has reached the end during a load, so the next page is due after it. */
  let isMoreDue = false

  const status = computed<LoadStatus>(() => {
    if (isLoading.value) return 'loading'
    return isComplete.value ? 'nomore' : 'loadmore'
  })

  const state = computed<LoadState>(() => {
    if (rows.value.length > 0) return 'here'
    if (hasFailed.value) return 'failed'
    return isLoaded.value ? 'empty' : 'waiting'
  })

  function take({ pageNum, pageSize: asked }: PageQuery, answer: PageOfRows<Row>) {
    const added = answer.rows ?? []
    rows.value = pageNum === 1 ? added : [...rows.value, ...added]
    total.value = Number(answer.total ?? rows.value.length)
    isComplete.value =
      added.length === 0 || (answer.total == null ? added.length < asked : rows.value.length >= total.value)
    isLoaded.value = true
    isLingering = false
    lastPage = (pageNum * asked) / pageSize
  }

  function empty() {
    rows.value = []
    total.value = 0
    isLoaded.value = false
    isComplete.value = false
    isLingering = false
    lastPage = 0
  }

  function endLoad() {
    isLoading.value = false
    page.isRefreshing.value = false
  }

  /** Loads a page. An outdated load changes nothing, but its promise still ends. */
  async function loadPage(pageNum: number, size = pageSize) {
    const query = { pageNum, pageSize: size }
    const mine = ++newest
    isLoading.value = true
    hasFailed.value = false
    try {
      const answer = await (upper ? upper.before(load(query)) : load(query))
      if (mine === newest) take(query, answer)
    } catch (failure) {
      if (mine === newest) {
        hasFailed.value = true
        refusal.value = refusalOf(failure)
        if (isLingering) empty()
      }
      rethrowBug(failure)
    } finally {
      if (mine === newest) endLoad()
    }
  }

  /**
   * Loads the first page anew. With `isOther` the rows in sight belong to another tab, filter or keyword and go at
   * once; with `lingers` they go when the first page has come or failed.
   */
  function refresh({ isOther = false, lingers = false } = {}) {
    if (isOther && lingers) isLingering = true
    else if (isOther) empty()
    return loadPage(1)
  }

  async function renew() {
    const isFirst = state.value === 'waiting'
    if (rows.value.length === 0) empty()
    isMoreDue = false
    const loadAll = () => loadPage(1, Math.max(1, lastPage) * pageSize)
    await (isFirst ? loadAll() : inBackground(AbortSignal.timeout(patienceNow(PATIENCE)), loadAll))
    if (isMoreDue) await loadMore()
  }

  const tryAgain = useSecondTry(hasFailed, renew)

  /**
   * Loads again all rows that are here, by one call and without a sign, so that the passenger's place in the list
   * stays. A list without rows shows that it loads. Only the very first load tells its failure by a toast; later ones run
   * once more after a failure.
   */
  async function reload() {
    const isFirst = state.value === 'waiting'
    await renew()
    if (!isFirst) tryAgain()
  }

  /** Removes the rows, and drops those that are on their way. */
  function clear() {
    newest++
    empty()
    hasFailed.value = false
    endLoad()
  }

  /** Loads the next page, unless one is on its way or all rows are here. */
  async function loadMore() {
    isMoreDue = isLoading.value
    if (!isLoading.value && !isComplete.value) await loadPage(lastPage + 1)
  }

  if (followsPage) {
    onPullDownRefresh(() => void refresh())
    onReachBottom(() => void loadMore())
  }
  const retry = () => refresh()
  return { rows, total, isLoaded, hasFailed, state, refusal, status, refresh, reload, retry, loadMore, clear }
}
