import { computed } from 'vue'
import { selectByStoreIds } from '@/common/api/deals'
import { type Place, useNearby, withDistances } from '@/common/loading/useNearby'
import { useRecord } from '@/common/loading/useRecord'

/**
 * A deal's stores, with their distances if the passenger's position is known. The request is repeated until they have
 * come.
 */
export function useStores(idsOf: () => string | undefined) {
  const nearby = useNearby()
  const ask = async (place: Place) =>
    (await selectByStoreIds({ storeIds: idsOf()!, longitude: '', latitude: '', ...place })).data ?? []
  const stores = useRecord(() => {
    nearby.seek()
    return nearby.ask(ask, (late) => (stores.record.value = withDistances(stores.record.value ?? [], late)))
  })
  /** The ids whose stores have come or are on their way. */
  let asked: string | undefined

  async function load() {
    const ids = idsOf()
    if (!ids || ids === asked) return
    asked = ids
    stores.clear()
    await stores.retry()
    if (stores.hasFailed.value) asked = undefined
  }

  return { ...stores, list: computed(() => stores.record.value ?? []), load, retry: load }
}
