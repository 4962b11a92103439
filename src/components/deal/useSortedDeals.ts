/*
 * Keeps the sort order and the card style of a single deal list, and takes the page back to its
 * top once a new first page has come. The loader reads `orderType` at the time of each request, so
 * `searchChange` has to set it before it refreshes. `isBeginning` carries the news of a first page
 * from the loader to the two watchers.
 */
import { ref, watch } from 'vue'
import type { SaleListQuery } from '@/common/api/deals'
import type { ListOptions } from '@/common/loading/usePagedList'
import { useOnward } from '@/common/sending/useOnward'
import { onLoad } from '@/shell/lifecycle'
import { pageScrollTo } from '@/shell/scroll'
import type { StyleType } from './card'
import { useNearbyDeals } from './useNearbyDeals'
import type { SalePage } from './useSaleRows'

/** The deals of a page that has a single list under the filter bar. */
export function useSortedDeals(call: (query: SaleListQuery) => Promise<SalePage>, options?: ListOptions) {
  const { isHere } = useOnward()
  const orderType = ref(1)
  const styleType = ref<StyleType>('landscape')
  const isBeginning = ref(false)

  const deals = useNearbyDeals(({ pageNum }) => {
    isBeginning.value = pageNum === 1
    return { call, form: { orderType: orderType.value, typeId: '' } }
  }, options)

  watch(deals.status, (status) => status !== 'loading' && (isBeginning.value = false))
  // Runs only when the flag changes. Page 2 sets false over false, so the passenger keeps the
  // place in the list.
  watch(isBeginning, (begins) => {
    if (!begins && !deals.hasFailed.value && isHere()) void pageScrollTo({ top: 0, duration: 0 })
  })

  function searchChange(chosen: number) {
    orderType.value = chosen
    void deals.refresh({ isOther: true, lingers: true })
  }

  onLoad(() => void deals.refresh())
  return { deals, orderType, styleType, searchChange }
}
