import { computed, readonly, ref, shallowRef } from 'vue'
import { type AppBusinessConfig, orderTabConfig } from '@/common/api/order'
import { type Load, useLoadState } from '@/common/loading/loadState'
import { useNewest } from '@/common/loading/useNewest'
import { useSecondTry } from '@/common/loading/useSecondTry'
import { rethrowBug } from '@/common/rethrowBug'
import { getLocaleLang } from '@/locale'
import { getStorage, setStorage } from '@/platform/storage'
import { systemInfo } from '@/platform/system'
import { tabsOf, withCounts, withoutCounts } from './tabs'

const STORED_KEY = 'quvano_orderTabList'

/** The businesses that the back end lists. Until it answers, those of the last time are shown. */
export function useBusinessTabs(onBuilt: () => void) {
  const newest = useNewest()
  const stored = getStorage<AppBusinessConfig[]>(STORED_KEY)
  const businesses = shallowRef(Array.isArray(stored) ? stored : [])
  const list = computed(() => tabsOf(businesses.value, getLocaleLang()))
  const isBuilt = ref(false)
  const { state, refusal, hasFailed, begin, end, endFailed } = useLoadState(() => isBuilt.value)

  function build(records: AppBusinessConfig[]) {
    businesses.value = records
    isBuilt.value = true
    // The numbers belong to one passenger, but the storage stays for the next one.
    setStorage(STORED_KEY, withoutCounts(records))
    onBuilt()
  }

  /** The first answer makes the tabs. Later ones only change their badges. */
  function take(records: AppBusinessConfig[] | null) {
    if (!records?.length) return
    if (isBuilt.value) businesses.value = withCounts(businesses.value, records)
    else build(records)
  }

  async function load() {
    begin()
    try {
      take((await newest(orderTabConfig({ appVersion: `V${systemInfo().appVersion}`, historyShow: 1 }))).data)
      end()
    } catch (failure) {
      endFailed(failure)
      rethrowBug(failure)
    }
  }

  // The tab also loads them at each show, and this when the network returns.
  useSecondTry(hasFailed, load)

  function forgetPassenger() {
    newest.drop()
    businesses.value = withoutCounts(businesses.value)
    isBuilt.value = false
  }

  const loading: Load = { state, refusal, retry: load }
  return { list, isBuilt: readonly(isBuilt), loading, load, forgetPassenger }
}
