import { computed, ref } from 'vue'
import type { Id, Page } from '@/common/api/call'
import { type TaxiOrderListItem, orderList } from '@/common/api/order'
import { usePagedList } from '@/common/use/usePagedList'
import { accAdd } from '@/common/util/number'

/** Taxi rides for which the back end offers a receipt. */
const OFFERED = { searchType: 1, searchStatus: 4 }

/** The rides that can go into a receipt, and which of them are ticked. */
export function useReceipt() {
  const list = usePagedList((page) => orderList({ ...page, ...OFFERED }) as Promise<Page<TaxiOrderListItem>>, {
    pageSize: 20,
    followsPage: false,
  })
  /** In the order in which they were ticked. */
  const checkList = ref<Id[]>([])

  const ticked = computed(() => list.rows.value.filter(({ id }) => checkList.value.includes(id)))
  const totalAmount = computed(() => ticked.value.reduce((sum, { amount }) => accAdd(sum, amount ?? 0), 0))
  const checkAll = computed({
    get: () => ticked.value.length > 0 && ticked.value.length === list.rows.value.length,
    set: (isOn) => (checkList.value = isOn ? list.rows.value.map(({ id }) => id) : []),
  })

  function toggleItem(id: Id) {
    const others = checkList.value.filter((other) => other !== id)
    checkList.value = others.length < checkList.value.length ? others : [...others, id]
  }

  function refresh() {
    checkList.value = []
    return list.refresh({ isOther: true })
  }

  return { list, checkList, checkAll, totalAmount, toggleItem, refresh }
}
