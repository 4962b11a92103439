import { computed, shallowRef } from 'vue'
import { type OrderLabel, dataList } from '@/common/api/order'
import { getLanguageText } from '@/common/util/text'
import type { CardType } from './traveler'

const CARD_TYPES_OF_DEALS = { businessType: 4, orderType: 2 }

/** The kinds of identity card, as the columns of a picker: one, or none when the operator names no kind. */
export function useCardTypes() {
  const rows = shallowRef<OrderLabel[]>()

  const cardTypeList = computed<CardType[][]>(() => {
    const column = (rows.value ?? []).map((row) => ({
      labelValue: row.labelValue ?? '',
      label: getLanguageText(row, 'zhTwText', 'zhChText', 'enText') || '',
    }))
    return column.length > 0 ? [column] : []
  })

  /** Fails as its request does. */
  async function load() {
    rows.value = (await dataList(CARD_TYPES_OF_DEALS)).data ?? []
  }

  return { cardTypeList, isLoaded: computed(() => rows.value !== undefined), load }
}
