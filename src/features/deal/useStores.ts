import { ref, shallowRef } from 'vue'
import type { selectByStoreIds } from '@/common/api/deals'
import type { LifeStore } from '@/common/api/purchase'
import { throwFault } from '@/common/util/fault'
import { getUserLocation } from '@/common/util/location'
import { placeOf } from './place'

/** A deal's stores, with their distances where the passenger's place is known. They are asked for until they have come. */
export function useStores(ask: typeof selectByStoreIds, idsOf: () => string | undefined) {
  const list = shallowRef<LifeStore[]>([])
  const hasFailed = ref(false)
  let isAsked = false

  async function load() {
    const storeIds = idsOf()
    if (!storeIds || isAsked) return
    isAsked = true
    hasFailed.value = false
    try {
      list.value =
        (await ask({ storeIds, longitude: '', latitude: '', ...placeOf(await getUserLocation()) })).data ?? []
    } catch (failure) {
      isAsked = false
      hasFailed.value = true
      throwFault(failure)
    }
  }

  return { list, hasFailed, load }
}
