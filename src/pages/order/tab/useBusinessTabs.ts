import { computed, readonly, ref, shallowRef } from 'vue'
import { type AppBusinessConfig, orderTabConfig } from '@/common/api/order'
import { useNewest } from '@/common/use/useNewest'
import { throwFault } from '@/common/util/fault'
import { getLocaleLang } from '@/locale'
import { getStorage, setStorage } from '@/platform/storage'
import { systemInfo } from '@/platform/system'
import { tabsOf, withCounts, withoutCounts } from './tabs'

const STORED_KEY = 'quvano_orderTabList'

/** The businesses that the back end lists. Those of the last time stand in for them until it answers. */
export function useBusinessTabs(onBuilt: () => void) {
  const newest = useNewest()
  const stored = getStorage<AppBusinessConfig[]>(STORED_KEY)
  const businesses = shallowRef(Array.isArray(stored) ? stored : [])
  const list = computed(() => tabsOf(businesses.value, getLocaleLang()))
  const isBuilt = ref(false)
  const hasFailed = ref(false)

  function build(records: AppBusinessConfig[]) {
    businesses.value = records
    isBuilt.value = true
    // The counts are one passenger's, and the storage outlives them.
    setStorage(STORED_KEY, withoutCounts(records))
    onBuilt()
  }

  /** The first answer builds the tabs; later ones change only their badges. */
  async function load() {
    hasFailed.value = false
    const asked = orderTabConfig({ appVersion: `V${systemInfo().appVersion}`, historyShow: 1 })
    const records = (await newest(asked).catch(throwFault))?.data
    if (!records?.length) hasFailed.value = true
    else if (isBuilt.value) businesses.value = withCounts(businesses.value, records)
    else build(records)
  }

  function forgetPassenger() {
    newest.drop()
    businesses.value = withoutCounts(businesses.value)
    isBuilt.value = false
  }

  return { list, isBuilt: readonly(isBuilt), hasFailed: readonly(hasFailed), load, forgetPassenger }
}
