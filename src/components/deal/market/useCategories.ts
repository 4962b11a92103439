import { computed } from 'vue'
import { type GoodsType, goodsTypeSelect } from '@/common/api/deals'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useRecord } from '@/common/loading/useRecord'
import type { UpperParts } from '@/common/loading/useUpperParts'
import { getLanguageText } from '@/common/text/text'
import { t } from '@/locale'

const entryOf = (type: GoodsType) => ({
  typeId: `1-${type.id}`,
  name: getLanguageText(type, 'typeNameZhHant', 'typeNameZhHans', 'typeNameEn') || '',
})

/**
 * The deals' categories, each with the `typeId` that asks for it. They are read anew at each show, and are empty before
 * the first answer.
 */
export function useCategories(upper: UpperParts) {
  const types = useRecord(async () => (await goodsTypeSelect()).data?.[0]?.children ?? [])
  onShowOrChange(types.load)

  const entries = computed(() =>
    types.record.value ? [{ typeId: '', name: t('life.index.category.all') }, ...types.record.value.map(entryOf)] : [],
  )
  return upper.hold(entries, types)
}
