import { computed } from 'vue'
import type { useRecord } from '@/common/loading/useRecord'

/**
 * A list of this tab for `QvLoad`. The tab loads it at every show, so a list that is known to be empty stays so when such
 * a load fails.
 */
export const stayingEmpty = <Row>(list: ReturnType<typeof useRecord<Row[]>>) => ({
  ...list,
  state: computed(() => (list.record.value?.length === 0 ? 'empty' : list.state.value)),
})
