import { computed, ref, watch } from 'vue'
import type { Value } from '@/common/api/call'
import type { PayConfigResult } from '@/common/api/pay'
import { tellAppIsMissing } from '@/common/phone/otherApps'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { alert, hideLoading, showLoading } from '@/common/showing/toast'
import { t } from '@/locale'
import { bankPlugin } from '@/platform/payment'
import { setStorage } from '@/platform/storage'
import { onReady, usePage } from '@/shell/lifecycle'
import { isMeant } from './isMeant'
import { useOrderMoney } from './useOrderMoney'
import { type Outcome, openingOf } from './waysToPay'

export type BankOptions = {
  /** The kind of page that has asked for the last pay data. It is stored as `paytype`. */
  payer?: 'toBePaid' | 'orderDetails'
  /** Checked again when the pay data have come, since the order may have been paid meanwhile. */
  isPayable?: () => boolean
  /** The page itself waits for something and wants the loading indicator. */
  isWaiting?: () => boolean
}

type Attempt = {
  payType: number
  amount?: Value
  request: () => Promise<{ data: PayConfigResult }>
  /** Called just before the bank or wallet opens. */
  onOpening?: () => void
  /**
   * Called with the result. This may be long after the return to the app, or never, and the bank's app may report again
   * after "opened".
   */
  onOutcome?: (outcome: Outcome) => void
}

/**
 * Loads the pay data and opens the bank's page, its app or the wallet: one at a time, with the loading indicator, and
 * never for a page that was left. The result is noted in `money`, so that passengers are asked before they pay
 * twice.
 *
 *     const { openBank, money } = useBank({ payer: 'orderDetails' })
 *     money.recall(paymentOf('BUS', id))
 *     openBank({ payType, request: () => payConfig({ searchId, searchType: payType }), onOpening: closePopup })
 */
export function useBank({ payer, isPayable = () => true, isWaiting = () => false }: BankOptions = {}) {
  const page = usePage()
  const { isHere } = useOnward()
  const money = useOrderMoney()
  const isPreparing = ref(false)
  const isOpen = () => isHere() && isPayable() && !money.isTaken.value

  async function prepare({ payType, request }: Attempt) {
    isPreparing.value = true
    try {
      const { data } = await request()
      if (payer) setStorage('paytype', payer)
      const open = await openingOf(payType, data)
      if (!open) alert(t('outside.paymentOrder.cancelContent'))
      return open
    } finally {
      isPreparing.value = false
    }
  }

  const { send: openBank, handOver } = useSending(async (attempt: Attempt) => {
    if (!isOpen() || !(await isMeant('pay', money.payment.value, isOpen))) return
    const open = await prepare(attempt)
    if (!open || !isOpen()) return
    const note = money.begin(attempt.amount)
    attempt.onOpening?.()
    let isMissing = false
    await handOver(
      open((outcome) => {
        isMissing = outcome === 'missing'
        note(outcome)
        attempt.onOutcome?.(outcome)
      }),
    )
    if (isMissing && isHere()) await tellAppIsMissing()
  })

  // The whole app shares the indicator, so it must go at once when another page comes on top.
  const isBusy = computed(() => page.visible.value && (isPreparing.value || isWaiting()))
  watch(isBusy, (isShown) => (isShown ? showLoading() : hideLoading()), { flush: 'sync' })
  onReady(() => void bankPlugin.initPay().catch(() => {}))

  return { openBank, money }
}
