import { shallowRef } from 'vue'
import { rethrowBug } from '@/common/rethrowBug'
import { reloadQuietly } from '../reloadQuietly'
import { useLoadState } from './loadState'
import { useNewest } from './useNewest'
import { useSecondTry } from './useSecondTry'

/**
 * The answer of a call that a page can't do without. `QvLoad` draws it, or says why it isn't there. The newest answer
 * counts; after a failed or empty one the earlier record stays in sight. Only the first load tells its failure by a
 * toast. Later ones run quietly, and once more after a failure. If the passenger has tapped for a load, call `retry`,
 * which always tells its failure.
 *
 *     const order = useRecord(async () => (await orderInfo(id)).data)
 *     onShowOrChange(order.load)
 *
 * Take `useExtra` for data that the page can do without.
 */
export function useRecord<Data>(ask: () => Promise<Data | null | undefined>) {
  const newest = useNewest()
  const record = shallowRef<Data>()
  const isEmptyList = () => Array.isArray(record.value) && record.value.length === 0
  const { state, refusal, hasFailed, begin, end, endFailed } = useLoadState(
    () => record.value !== undefined && !isEmptyList(),
  )

  async function retry() {
    // A list that is known to be empty stays so during the next load.
    if (!(isEmptyList() && state.value === 'empty')) begin()
    try {
      record.value = (await newest(ask())) ?? record.value
      end()
    } catch (failure) {
      endFailed(failure)
      rethrowBug(failure)
    }
  }

  const tryAgain = useSecondTry(hasFailed, retry)
  const load = () => (state.value === 'waiting' ? retry() : reloadQuietly(retry).then(tryAgain))

  /** Removes the record, and drops one that is on its way. */
  function clear() {
    newest.drop()
    record.value = undefined
    begin()
  }

  return { record, state, refusal, hasFailed, load, retry, clear }
}
