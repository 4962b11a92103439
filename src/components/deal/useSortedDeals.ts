import { ref, watch } from 'vue'
import type { SaleListQuery } from '@/common/api/deals'
import { useOnward } from '@/common/use/useOnward'
import { getUserLocation } from '@/common/util/location'
import { placeOf } from '@/features/deal/place'
import { onLoad } from '@/shell/lifecycle'
import { pageScrollTo } from '@/shell/scroll'
import type { StyleType } from './card'
import { type SalePage, useSaleRows } from './useSaleRows'

/** The deals of a page that is one list under the filter bar. Each page of rows waits for the position. */
export function useSortedDeals(call: (query: SaleListQuery) => Promise<SalePage>) {
  const { isHere } = useOnward()
  const orderType = ref(1)
  const styleType = ref<StyleType>('landscape')
  const isBeginning = ref(false)

  const deals = useSaleRows(async (page) => {
    isBeginning.value = page.pageNum === 1
    const form = { orderType: orderType.value, typeId: '', ...page }
    return call({ ...form, ...placeOf(await getUserLocation()) })
  })

  watch(deals.status, (status) => status !== 'loading' && (isBeginning.value = false))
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
