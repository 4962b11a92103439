import { computed, shallowReactive, shallowRef } from 'vue'
import { type NoticeItem, setRead, unreadCount } from '@/common/api/notice'
import { useLoadState } from '@/common/loading/loadState'
import { useNewest } from '@/common/loading/useNewest'
import { asFromHere } from '@/common/request'
import { rethrowBug } from '@/common/rethrowBug'
import { orDone } from '@/common/sending/orDone'
import { andReload } from '@/common/sending/reload'
import { CATEGORIES, noticesOf } from '@/features/messages/categories'
import { MESSAGES_TAB } from '@/features/messages/redDot'
import { setTabBarRedDot } from '@/shell/bars'
import { usePage } from '@/shell/lifecycle'

/**
 * The number of unread notices of each category, once it is known, and the first notice; both by the category's code.
 * Null means that there is no notice, whatever the number says.
 */
export function useNews() {
  const page = usePage()
  const counts = shallowRef<Record<number, number>>()
  const firsts = shallowReactive<Record<number, NoticeItem | null | undefined>>({})
  const totalNum = computed(() => Object.values(counts.value ?? {}).reduce((sum, count) => sum + count, 0))
  const { state, refusal, begin, endFailed } = useLoadState(() => counts.value !== undefined)
  const newestCounts = useNewest()
  const newestFirst = Object.fromEntries(CATEGORIES.map(({ type }) => [type, useNewest()]))

  async function loadFirst(type: number) {
    const newest = newestFirst[type]!
    if (counts.value?.[type]) {
      firsts[type] = (await newest(noticesOf(type, { status: 0 }))).rows?.[0] ?? null
      return
    }
    newest.drop()
    firsts[type] = undefined
  }

  function take(unread: Record<string, unknown> | null) {
    counts.value = Object.fromEntries(CATEGORIES.map(({ type, count }) => [type, Number(unread?.[count]) || 0]))
    for (const { type } of CATEGORIES) loadFirst(type).catch(rethrowBug)
    setTabBarRedDot(MESSAGES_TAB, Number(unread?.totalNum) > 0)
  }

  function reload() {
    begin()
    const takeHere = asFromHere(take)
    void newestCounts(unreadCount())
      .then(
        ({ data }) => takeHere(data),
        (failure) => {
          endFailed(failure)
          rethrowBug(failure)
        },
      )
      .finally(() => (page.isRefreshing.value = false))
  }

  function forget() {
    newestCounts.drop()
    take(null)
    counts.value = undefined
  }

  function clearUnread() {
    const isCleared = async () => Number((await unreadCount()).data?.totalNum) === 0
    const clearing = orDone(() => setRead({}), isCleared)
    return andReload(
      clearing.then(() => take(null)),
      reload,
    )
  }

  return { loading: { state, refusal, retry: reload }, counts, firsts, totalNum, reload, clearUnread, forget }
}
