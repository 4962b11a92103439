import { ref, shallowRef } from 'vue'
import { throwFault } from '@/common/util/fault'
import { useNewest } from './useNewest'

/**
 * What a page shows of one call. The newest answer holds; a failed or empty one leaves what was shown.
 *
 *     const { record, hasFailed, load } = useRecord(async () => (await orderInfo(id)).data)
 *     onShow(load)
 */
export function useRecord<Data>(ask: () => Promise<Data | null | undefined>) {
  const newest = useNewest()
  const record = shallowRef<Data>()
  /** The last load brought nothing. */
  const hasFailed = ref(false)

  async function load() {
    hasFailed.value = false
    try {
      const answer = await newest(ask())
      record.value = answer ?? record.value
      hasFailed.value = answer == null
    } catch (failure) {
      hasFailed.value = true
      throwFault(failure)
    }
  }

  /** The record goes, and one on its way never comes. */
  function clear() {
    newest.drop()
    record.value = undefined
  }

  return { record, hasFailed, load, clear }
}
