import { computed, ref, watch } from 'vue'
import type { Value } from '@/common/api/call'
import type { PayConfigResult } from '@/common/api/pay'
import { useOnward } from '@/common/use/useOnward'
import { useSending } from '@/common/use/useSending'
import { tellAppIsMissing } from '@/common/util/navigation'
import { alert, hideLoading, showLoading } from '@/common/util/toast'
import { t } from '@/locale'
import { bankPlugin } from '@/platform/payment'
import { setStorage } from '@/platform/storage'
import { onReady, usePage } from '@/shell/lifecycle'
import { isMeant } from './doubt'
import { type Outcome, lacksAppFor, openingOf } from './launch'
import { useLaunched } from './useLaunched'

export type LaunchOptions = {
  /** Kept under `paytype`: which kind of page has asked for the last pay data. */
  payer?: 'toBePaid' | 'orderDetails'
  /** Asked again when the pay data have come: the order may have been paid meanwhile. */
  isPayable?: () => boolean
  /** The page wants the loading indicator for a wait of its own. */
  isWaiting?: () => boolean
}

type Attempt = {
  payType: number
  amount?: Value
  request: () => Promise<{ data: PayConfigResult }>
  /** The bank or wallet is opened next. */
  onOpening?: () => void
  /** May come long after the return to the app, or never; the bank's app may tell more after "opened". */
  onOutcome?: (outcome: Outcome) => void
}

/**
 * Asks for the pay data and opens the bank's page, its app or the wallet. One at a time, with the loading indicator,
 * and never for a page that was left. What came of it is noted in `launched`: nobody pays twice unasked.
 *
 *     const { launch, launched } = useLaunch({ payer: 'orderDetails' })
 *     launched.recall(paymentOf('BUS', id))
 *     launch({ payType, request: () => payConfig({ searchId, searchType: payType }), onOpening: closePopup })
 */
export function useLaunch({ payer, isPayable = () => true, isWaiting = () => false }: LaunchOptions = {}) {
  const page = usePage()
  const { isHere } = useOnward()
  const launched = useLaunched()
  const isPreparing = ref(false)
  const isOpen = () => isHere() && isPayable() && !launched.isTaken.value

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

  const { send: launch, handOver } = useSending(async (attempt: Attempt) => {
    if (!isOpen() || lacksAppFor(attempt.payType) || !(await isMeant('pay', launched.payment.value, isOpen))) return
    const open = await prepare(attempt)
    if (!open || !isOpen()) return
    const note = launched.begin(attempt.amount)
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

  // The indicator belongs to the whole app: it must go at once when another page comes on top.
  const isBusy = computed(() => page.visible.value && (isPreparing.value || isWaiting()))
  watch(isBusy, (isShown) => (isShown ? showLoading() : hideLoading()), { flush: 'sync' })
  onReady(() => void bankPlugin.initPay().catch(() => {}))

  return { launch, launched }
}
