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
 * `useAnswer` is for one answer that a page can show itself without; `useOwed` for tasks that leave no record of their own.
 */
export function useRecord<Data>(ask: () => Promise<Data | null | undefined>) {
  const newest = useNewest()
  const record = shallowRef<Data>()
  const isEmptyList = () => Array.isArray(record.value) && record.value.length === 0
  const { state, refusal, hasFailed, begin, end, endFailed } = useLoadState(
    () => record.value !== undefined && !isEmptyList(),
  )

  async function load() {
    // What is known to be empty stays so while it loads anew.
    if (!(isEmptyList() && state.value === 'empty')) begin()
    try {
      record.value = (await newest(ask())) ?? record.value
      end()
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
