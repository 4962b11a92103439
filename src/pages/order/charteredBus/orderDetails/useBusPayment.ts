import { watchEffect } from 'vue'
import { answerOf } from '@/common/answerOf'
import { charterBusPayConfig } from '@/common/api/bus'
import type { Id } from '@/common/api/call'
import { payConfigList } from '@/common/api/pay'
import { useRecord } from '@/common/loading/useRecord'
import { orReload } from '@/common/sending/reload'
import { useDelay } from '@/common/time/useDelay'
import { busOrderUrl } from '@/features/bus/links'
import { useBank } from '@/features/payment/useBank'
import { paymentOf } from '@/features/payment/useOrderMoney'
import { type Outcome, PAY, opensHere, payTypeOf } from '@/features/payment/waysToPay'
import { wayBack } from '@/platform/host'
import { onReady, usePage } from '@/shell/lifecycle'
import type { BusOrder } from './useBusOrder'

/** Milliseconds that the bank needs to tell the back end. */
const BOOKING = 2000

/** The only banks at which a bus can be paid, by their channels' ids. */
const BANK_NOTES: Partial<Record<number, string>> = {
  1: 'order.call_callDetails.popup.chinaMacauBranch',
  2: 'order.call_callDetails.popup.supportsCards',
  3: 'order.call_callDetails.popup.taiFungBank',
}

export function useBusPayment(id: Id, order: BusOrder, closeSheet: () => void) {
  const page = usePage()
  const delay = useDelay()
  // No list of the order tab shows buses.
  const returnUrl = wayBack('tolvikApp://', busOrderUrl(id))
  const banks = useRecord(async () =>
    ((await answerOf(payConfigList())).data ?? []).flatMap((channel) => {
      const note = BANK_NOTES[channel.id]
      return note && opensHere(Number(channel.id)) ? [{ ...channel, id: Number(channel.id), note }] : []
    }),
  )
  const { openBank, money } = useBank({
    payer: 'orderDetails',
    isPayable: () => !!order.state.value?.isUnpaid,
  })

  const payment = paymentOf('BUS', id)
  money.recall(payment)
  if (money.isAwaited.value) order.awaitPayment()
  watchEffect(() => {
    if (order.state.value?.isOff && page.visible.value) money.noteEnd()
  })

  async function onOutcome(outcome: Outcome) {
    if (outcome === 'taken') await delay(BOOKING)
    // A bank's page may open beside the app, which then sees no return.
    if (outcome === 'taken' || outcome === 'opened') order.load()
  }

  function selectBank(channelId: number) {
    const payType = payTypeOf(channelId)
    const query = { searchId: id, searchType: payType, ...(payType === PAY.icbc && { search: returnUrl }) }
    return openBank({
      payType,
      // The bus may have been paid or cancelled on another phone.
      request: () => orReload(answerOf(charterBusPayConfig(query)), order.load),
      onOpening() {
        order.awaitPayment()
        closeSheet()
      },
      onOutcome,
    })
  }

  onReady(banks.load)
  return { payment, banks, isTaken: money.isTaken, isCharged: money.isCharged, selectBank }
}

export type Banks = ReturnType<typeof useBusPayment>['banks']
