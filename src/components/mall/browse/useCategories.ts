import { computed, ref } from 'vue'
import { answerOf } from '@/common/answerOf'
import { goodsTypeSelect } from '@/common/api/deals'
import { useExtra } from '@/common/loading/useExtra'
import type { UpperParts } from '@/common/loading/useUpperParts'
import { t } from '@/locale'
import { MALL_ROOT, branchOf, categoriesOf } from './categories'

const askTypes = async () => (await answerOf(goodsTypeSelect({ parentId: MALL_ROOT }))).data?.[0]?.children ?? []

/**
 * The mall's categories and the chosen one. With a `branch` that is the only category. `onChoice` is called at each
 * choice.
 */
export function useCategories(branch: string, upper: UpperParts, onChoice: () => void) {
  const currentFirstTab = ref(0)
  const currentSecondTab = ref(0)
  /** With a `branch` the goods need the categories, and call `load` first. */
  const types = useExtra(askTypes, ref(!branch))
  const shownTypes = branch ? types.record : upper.hold(types.record, types)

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

  /** Loads the categories unless they are there. */
  async function load() {
    types.record.value ??= await askTypes()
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
