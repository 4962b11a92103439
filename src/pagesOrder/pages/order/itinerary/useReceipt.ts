import { computed, ref } from 'vue'
import type { Id, Page } from '@/common/api/call'
import { type TaxiOrderListItem, orderList } from '@/common/api/order'
import { usePagedList } from '@/common/loading/usePagedList'
import { toggled } from '@/common/text/list'
import { accAdd } from '@/common/text/number'

/** The query for taxi rides with a receipt. */
const OFFERED = { searchType: 1, searchStatus: 4 }

/** The rides that can go into a receipt, and the ticked ones. */
export function useReceipt() {
  const list = usePagedList((page) => orderList({ ...page, ...OFFERED }) as Promise<Page<TaxiOrderListItem>>, {
    pageSize: 20,
    followsPage: false,
  })
  /**
   * Each ride once. If a ride is paid between two loads, it moves the last row of a page onto the next one, and that
   * ride must not be billed twice.
   */
  const rows = computed(() => [...new Map(list.rows.value.map((row) => [row.id, row])).values()])
  /** The ticked rides, in the order in which they were ticked. */
  const checkList = ref<Id[]>([])

  const ticked = computed(() => rows.value.filter(({ id }) => checkList.value.includes(id)))
  const totalAmount = computed(() => ticked.value.reduce((sum, { amount }) => accAdd(sum, amount ?? 0), 0))
  const checkAll = computed({
    get: () => ticked.value.length > 0 && ticked.value.length === rows.value.length,
    set: (isOn) => (checkList.value = isOn ? rows.value.map(({ id }) => id) : []),
  })

  const toggleItem = (id: Id) => (checkList.value = toggled(checkList.value, id))

  function refresh() {
    checkList.value = []
    return list.refresh({ isOther: true })
  }

  return { list, rows, checkList, checkAll, totalAmount, toggleItem, refresh }
}
