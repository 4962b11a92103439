import { computed, ref, shallowRef } from 'vue'
import { type GoodsType, goodsTypeSelect } from '@/common/api/deals'
import { useOwed } from '@/common/use/useOwed'
import type { UpperParts } from '@/common/use/useUpperParts'
import { answerOf } from '@/common/util/answerOf'
import { t } from '@/locale'
import { MALL_ROOT, branchOf, categoriesOf } from './categories'

/**
 * The mall's categories and the chosen one. With a `branch` that is the only category. `onChoice` is called at each
 * choice.
 */
export function useCategories(branch: string, upper: UpperParts, onChoice: () => void) {
  const types = shallowRef<GoodsType[]>()
  const currentFirstTab = ref(0)
  const currentSecondTab = ref(0)
  let asking: Promise<void> | undefined
  /** With a `branch` the goods are loaded after the categories in any case. */
  const shownTypes = branch ? types : upper.hold(types, useOwed([load]))

  const categoryList = computed(() => {
    if (!shownTypes.value) return []
    const all = categoriesOf(shownTypes.value, t('life.index.category.all'))
    return branch ? [branchOf(all, branch)] : all
  })
  const firstTab = computed(() => categoryList.value[currentFirstTab.value])
  const secondTabs = computed(() => firstTab.value?.children ?? [])
  const typeId = computed(
    () => (currentSecondTab.value > 0 ? secondTabs.value[currentSecondTab.value] : firstTab.value)?.typeId ?? '',
  )

  async function ask() {
    const { data } = await answerOf(goodsTypeSelect({ parentId: MALL_ROOT }))
    types.value = data?.[0]?.children ?? []
  }

  /** Loads the categories unless they are there. */
  async function load() {
    if (!types.value) await (asking ??= ask().finally(() => (asking = undefined)))
  }

  function handleCategoryChange(index: number) {
    currentFirstTab.value = index
    handleSecondCategory(0)
  }

  function handleSecondCategory(index: number) {
    currentSecondTab.value = index
    onChoice()
  }

  return {
    hasFirstRow: computed(() => !branch && categoryList.value.length > 0),
    categoryList,
    secondTabs,
    currentFirstTab,
    currentSecondTab,
    typeId,
    load,
    handleCategoryChange,
    handleSecondCategory,
  }
}

export type Categories = ReturnType<typeof useCategories>
