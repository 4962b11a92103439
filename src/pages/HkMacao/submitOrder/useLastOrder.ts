import { ref } from 'vue'
import type { Id } from '@/common/api/call'
import { getHKMOExpressOrderInfo } from '@/common/api/order'
import { HM_ORDER_STATUS } from '@/common/const/order'
import { unlessRefused } from '@/common/sending/unlessRefused'
import { useIndicator } from '@/common/sending/useIndicator'
import { useOnward } from '@/common/sending/useOnward'
import { t } from '@/locale'
import { showDialog } from '@/shell/dialog'
import { usePage } from '@/shell/lifecycle'
import { pageUrl } from '@/shell/navigation'

export const DETAIL = '/pages/order/general/expressLine'

/** The last order of a form. Until it is paid or closes it holds its seats, so a corrected order may find none left. */
export function useLastOrder() {
  const withIndicator = useIndicator()
  const onward = useOnward()
  /** Kept in the address, since the cashier may have ended the app. */
  const lastId = ref<Id | undefined>(usePage().query.lastId)

  async function isUnpaid(id: Id): Promise<boolean> {
    const answer = await withIndicator(() => unlessRefused(getHKMOExpressOrderInfo(id)))
    return Number(answer?.data?.status) === HM_ORDER_STATUS.pendingPayment
  }

  /** Whether to place a further order. Beside an unpaid one only if the passenger says so. */
  async function isFurtherMeant(): Promise<boolean> {
    const holdsSeats = lastId.value ? await isUnpaid(lastId.value) : false
    // A passenger who has left the form meanwhile orders nothing.
    if (!onward.isHere()) return false
    if (!holdsSeats) return true
    const { confirm, cancel } = await showDialog({
      content: t('travel.travel.mask.noPayText1'),
      confirmText: t('booking.order.view'),
      cancelText: t('HkMacao.submitOrder.confirmSubmission'),
    })
    if (confirm) await onward.navigateTo(pageUrl(DETAIL, { orderId: lastId.value }))
    return cancel
  }

  return { lastId, isFurtherMeant }
}
