import { nextTick } from 'vue'
import { onReturn } from '@/common/loading/onReturn'
import { promptsOf } from '@/common/showing/serviceStop'
import { useServiceStop } from '@/common/showing/useServiceStop'
import type { Travel } from '@/features/travel/useTravel'
import { currentPage } from '@/shell/navigation'

/**
 * The operator's notice about stopped taxi calls, in a window, in a bar, or in both. The page's adverts wait until the
 * window is closed.
 */
export function useStopService({ notices, page, stop }: Travel, getAdvert: () => Promise<void>) {
  const { record, bar, ask } = useServiceStop({ type: 1, businessType: 'CALL' })

  async function showModalWithdrawal() {
    await nextTick()
    const list = record.value ? [record.value] : []
    if (currentPage() === page) notices.notice.value = { list, show: true, type: 'withdrawal' }
  }

  async function checkTaxiCalls() {
    const { inWindow } = promptsOf(await ask())
    await (inWindow ? showModalWithdrawal() : getAdvert())
  }

  /** Loads the stops. If a call fails, the page stays as it is. */
  const getBusinessStop = () => Promise.allSettled([checkTaxiCalls(), stop.ask()])

  onReturn(ask)
  onReturn(stop.ask)
  return { bar, showModalWithdrawal, getBusinessStop }
}
