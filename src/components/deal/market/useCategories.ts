import { computed, shallowRef } from 'vue'
import { type GoodsType, goodsTypeSelect } from '@/common/api/deals'
import { useNewest } from '@/common/use/useNewest'
import { throwFault } from '@/common/util/fault'
import { getLanguageText } from '@/common/util/text'
import { t } from '@/locale'
import { onShow } from '@/shell/lifecycle'

const entryOf = (type: GoodsType) => ({
  typeId: `1-${type.id}`,
  name: getLanguageText(type, 'typeNameZhHant', 'typeNameZhHans', 'typeNameEn') || '',
})

/** The deals' categories with the `typeId` that asks for each, read anew at each show. None before the first answer. */
export function useCategories() {
  const newest = useNewest()
  const types = shallowRef<GoodsType[]>()

  onShow(() => {
    newest(goodsTypeSelect()).then(({ data }) => (types.value = data?.[0]?.children ?? []), throwFault)
  })

  return computed(() =>
    types.value ? [{ typeId: '', name: t('life.index.category.all') }, ...types.value.map(entryOf)] : [],
  )
}
