import { computed, nextTick, ref } from 'vue'
import { sysAppPlatformWithdrawal } from '@/common/api/notice'
import { promptsOf } from '@/common/showing/serviceStop'
import type { Travel } from '@/features/travel/useTravel'
import { currentPage } from '@/shell/navigation'

/**
 * The operator's notice about stopped taxi calls, in a window, in a bar, or in both. The page's adverts wait until the
 * window is closed.
 */
export function useStopService({ notices, page, stop }: Travel, getAdvert: () => Promise<void>) {
  const { notice } = notices
  const showBar = ref(false)
  const bar = computed(() => {
    const [record] = notice.value.list
    return showBar.value && record && 'rollPromptPosition' in record && record.promptContent ? record : null
  })

  async function showModalWithdrawal() {
    await nextTick()
    if (currentPage() === page) notice.value = { ...notice.value, show: true, type: 'withdrawal' }
  }

  async function checkTaxiCalls() {
    const { data: record } = await sysAppPlatformWithdrawal({ type: 1, businessType: 'CALL' })
    if (record) notice.value = { ...notice.value, list: [record] }
    const { inWindow, inBar } = promptsOf(record)
    showBar.value = inBar
    await (inWindow ? showModalWithdrawal() : getAdvert())
  }

  async function checkImmediateCalls() {
    const { data: record } = await sysAppPlatformWithdrawal({ type: 1, businessType: 'CALL_IMMEDIATELY' })
    stop.stopCalls(record)
  }

  /** Loads the stops. If a call fails, the page stays as it is. */
  const getBusinessStop = () => Promise.allSettled([checkTaxiCalls(), checkImmediateCalls()])

  return { bar, showModalWithdrawal, getBusinessStop }
}
