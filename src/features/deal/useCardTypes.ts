import { computed } from 'vue'
import { ORDER_LABEL } from '@/common/const/order'
import { onceAtATime } from '@/common/loading/onceAtATime'
import { LABELS_OF, useLabels } from '@/features/order/useLabels'
import type { CardType } from './traveler'

/** The kinds of identity card, as the columns of a picker. There is no column if the operator names no kind. */
export function useCardTypes() {
  const { labels, isLoaded, load } = useLabels(ORDER_LABEL.CARDTYPE, LABELS_OF.deal)

  /** Undefined until the kinds have loaded. */
  const cardTypeList = computed<CardType[][] | undefined>(() => {
    if (!isLoaded.value) return undefined
    const column = labels.value.map(({ labelValue = '', text }) => ({ labelValue, label: text }))
    return column.length > 0 ? [column] : []
  })

  return { cardTypeList, load: onceAtATime(load) }
}
