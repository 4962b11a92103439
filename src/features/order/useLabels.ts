import { computed, shallowRef } from 'vue'
import { type OrderLabel, dataList } from '@/common/api/order'
import { throwFault } from '@/common/util/fault'
import { getLanguageText } from '@/common/util/text'

/** The operator's ready-made texts of one kind of ORDER_LABEL, in the app's language. A failed load keeps the earlier ones. */
export function useLabels(businessType: number) {
  const rows = shallowRef<OrderLabel[]>([])
  const labels = computed(() =>
    rows.value.map((row) => ({ ...row, text: getLanguageText(row, 'zhTwText', 'zhChText', 'enText') || '' })),
  )
  const load = () => dataList({ businessType }).then(({ data }) => void (rows.value = data ?? []), throwFault)
  return { labels, load }
}
