import { shallowRef } from 'vue'
import { throwFault } from '@/common/util/fault'
import { useLoadState } from './load'
import { useNewest } from './useNewest'

/**
 * What a page shows of one call, and can't do without: `QvLoad` draws it, or says why it isn't there.
 * The newest answer holds; a failed or empty one leaves what was shown.
 *
 *     const order = useRecord(async () => (await orderInfo(id)).data)
 *     onShow(order.load)
 *
 * `useAnswer` is for what a page needs once and shows itself without; `useOwed` for a task that leaves no record.
 */
export function useRecord<Data>(ask: () => Promise<Data | null | undefined>) {
  const newest = useNewest()
  const record = shallowRef<Data>()
  const { state, refusal, hasFailed, begin, endEmpty, endFailed } = useLoadState(() => record.value !== undefined)

  async function load() {
    begin()
    try {
      const answer = await newest(ask())
      record.value = answer ?? record.value
      if (answer == null) endEmpty()
    } catch (failure) {
      endFailed(failure)
      throwFault(failure)
    }
  }

  /** The record goes, and one on its way never comes. */
  function clear() {
    newest.drop()
    record.value = undefined
    begin()
  }

  return { record, state, refusal, hasFailed, load, retry: load, clear }
}
