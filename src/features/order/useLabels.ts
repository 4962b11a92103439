import { computed, shallowRef } from 'vue'
import { type OrderLabel, dataList } from '@/common/api/order'
import { throwFault } from '@/common/util/fault'
import { getLanguageText } from '@/common/util/text'

export type Label = OrderLabel & { text: string }

/**
 * The operator's ready-made texts of one kind of ORDER_LABEL, in the app's language. A failed load keeps the earlier ones.
 * Without an `orderType` of LABELS_OF they are those for rides.
 */
export function useLabels(businessType: number, orderType?: number) {
  const rows = shallowRef<OrderLabel[]>()
  const labels = computed<Label[]>(() =>
    (rows.value ?? []).map((row) => ({ ...row, text: getLanguageText(row, 'zhTwText', 'zhChText', 'enText') || '' })),
  )
  const isLoaded = computed(() => rows.value !== undefined)
  const query = orderType === undefined ? { businessType } : { businessType, orderType }
  const load = () => dataList(query).then(({ data }) => void (rows.value = data ?? []), throwFault)
  return { labels, isLoaded, load }
}

export const LABELS_OF = { deal: 2, mall: 3 } as const
