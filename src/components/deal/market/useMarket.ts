import { ref, watch } from 'vue'
import { flashSaleList, groupSaleList } from '@/common/api/deals'
import type { UpperParts } from '@/common/loading/useUpperParts'
import { useSessions } from '@/features/deal/useSessions'
import { onLoad } from '@/shell/lifecycle'
import { useNearbyDeals } from '../useNearbyDeals'
import { useCategories } from './useCategories'

/** The choice of the listed deals: market, session, category and order. `onOtherList` is called at each choice. */
export function useMarket(upper: UpperParts, onOtherList: () => void) {
  const tab = ref<'group' | 'flash'>('group')
  const typeId = ref('')
  const orderType = ref(1)
  const sessions = useSessions()
  const categories = useCategories(upper)

  const deals = useNearbyDeals(
    () => {
      const form = { orderType: orderType.value, boothSaleName: '', typeId: typeId.value }
      if (tab.value === 'group') return { call: groupSaleList, form }
      return { call: flashSaleList, form: { ...form, flashId: sessions.chosen.value?.id } }
    },
    { upper },
  )

  /** Rows of another market or session must go at once: a tap would open them as deals of the new one. */
  function reload({ lingers }: { lingers: boolean }) {
    onOtherList()
    void deals.refresh({ isOther: true, lingers })
  }

  function changeTab(chosen: typeof tab.value) {
    const lingers = chosen === tab.value
    tab.value = chosen
    reload({ lingers })
  }

  function selectCategory(chosen: string) {
    typeId.value = chosen
    reload({ lingers: true })
  }

  function searchChange(chosen: number) {
    orderType.value = chosen
    reload({ lingers: true })
  }

  // Runs also when the chosen session is no longer on the list.
  watch(
    () => sessions.chosen.value?.id,
    (id) => {
      if (tab.value !== 'flash') return
      if (id === undefined) changeTab('group')
      else reload({ lingers: false })
    },
  )
  // The operator may remove the chosen category.
  watch(categories, (all) => typeId.value && !all.some((one) => one.typeId === typeId.value) && selectCategory(''))
  onLoad(() => void deals.refresh())

  return { deals, tab, typeId, orderType, sessions, categories, changeTab, selectCategory, searchChange }
}

export type Market = ReturnType<typeof useMarket>
