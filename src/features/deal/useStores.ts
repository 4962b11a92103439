import { computed } from 'vue'
import { selectByStoreIds } from '@/common/api/deals'
import { useRecord } from '@/common/use/useRecord'
import { getUserLocation } from '@/common/util/location'
import { placeOf } from './place'

/** A deal's stores, with their distances where the passenger's place is known. They are asked for until they have come. */
export function useStores(idsOf: () => string | undefined) {
  const stores = useRecord(async () => {
    const place = placeOf(await getUserLocation())
    return (await selectByStoreIds({ storeIds: idsOf()!, longitude: '', latitude: '', ...place })).data ?? []
  })
  let isAsked = false

  async function load() {
    if (!idsOf() || isAsked) return
    isAsked = true
    await stores.load()
    isAsked = !stores.hasFailed.value
  }

  return { ...stores, list: computed(() => stores.record.value ?? []), load, retry: load }
}
