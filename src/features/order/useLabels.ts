import { computed } from 'vue'
import { type OrderLabel, dataList } from '@/common/api/order'
import { inTime } from '@/common/loading/inTime'
import { useRecord } from '@/common/loading/useRecord'
import { getLanguageText } from '@/common/text/text'

export type Label = OrderLabel & { text: string }

/**
 * The operator's ready-made texts of a kind of ORDER_LABEL, in the app's language. After a failed load the earlier ones
 * stay. Without an `orderType` of LABELS_OF the texts for rides are loaded.
 */
export function useLabels(businessType: number, orderType?: number) {
  const query = orderType === undefined ? { businessType } : { businessType, orderType }
  const loading = useRecord(async () => (await inTime(() => dataList(query))).data ?? [])
  const labels = computed<Label[]>(() =>
    (loading.record.value ?? []).map((row) => ({
      ...row,
      text: getLanguageText(row, 'zhTwText', 'zhChText', 'enText') || '',
    })),
  )
  return { loading, labels, isLoaded: computed(() => loading.record.value !== undefined), load: loading.load }
}

export const LABELS_OF = { deal: 2, mall: 3 } as const
