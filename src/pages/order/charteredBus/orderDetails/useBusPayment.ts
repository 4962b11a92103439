import { charterBusPayConfig } from '@/common/api/bus'
import type { Id } from '@/common/api/call'
import { payConfigList } from '@/common/api/pay'
import { useDelay } from '@/common/use/useDelay'
import { useOnward } from '@/common/use/useOnward'
import { useRecord } from '@/common/use/useRecord'
import { answerOf } from '@/common/util/answerOf'
import { PAY, payTypeOf } from '@/features/payment/launch'
import { useLaunch } from '@/features/payment/useLaunch'
import { useLaunched } from '@/features/payment/useLaunched'
import { type BankReport, bankPlugin } from '@/platform/payment'
import { getStorage } from '@/platform/storage'
import { readRecord } from '@/shell/address'
import { onReady, onUnload } from '@/shell/lifecycle'
import type { BusOrder } from './useBusOrder'

const PAYER = 'orderDetails'
const RETURN_ADDRESS = 'tolvikApp://'
const PAID = 2000
/** Milliseconds in which the bank tells the back end. */
const BOOKING = 2000

/** A bus is paid at these banks only, by their channels' ids. */
const BANK_NOTES: Partial<Record<number, string>> = {
  1: 'order.call_callDetails.popup.chinaMacauBranch',
  2: 'order.call_callDetails.popup.supportsCards',
  3: 'order.call_callDetails.popup.taiFungBank',
}

const isPaid = ({ result }: BankReport) =>
  Number(readRecord<{ resultCode: number }>(String(result))?.resultCode) === PAID

export function useBusPayment(id: Id, order: BusOrder, closeSheet: () => void) {
  const delay = useDelay()
  const { isHere } = useOnward()
  const banks = useRecord(async () =>
    ((await answerOf(payConfigList())).data ?? []).flatMap((channel) => {
      const note = BANK_NOTES[channel.id]
      return note ? [{ ...channel, id: Number(channel.id), note }] : []
    }),
  )
  const launched = useLaunched()
  const { isTaken } = launched
  const { launch } = useLaunch({ payer: PAYER, isPayable: () => !!order.state.value?.isUnpaid && !isTaken.value })
  let hasHeard = false

  launched.recall(`BUS ${id}`)
  if (launched.isPayed.value) order.awaitPayment()

  function selectBank(channelId: number) {
    const payType = payTypeOf(channelId)
    const query = { searchId: id, searchType: payType, ...(payType === PAY.icbc && { search: RETURN_ADDRESS }) }
    return launch({
      payType,
      request: () => answerOf(charterBusPayConfig(query)),
      onOpening() {
        launched.note({})
        order.awaitPayment()
        closeSheet()
      },
    })
  }

  async function hear(report: BankReport) {
    if (hasHeard || getStorage('paytype') !== PAYER || !isPaid(report)) return
    hasHeard = true
    // A report names no order, and the page of another hire hears it too.
    if (launched.isPayed.value && isHere()) launched.note({ isTaken: true })
    await delay(BOOKING)
    order.awaitPayment()
    order.load()
  }

  onReady(banks.load)
  onUnload(bankPlugin.onResult(hear))
  return { banks, isTaken, selectBank }
}

export type Banks = ReturnType<typeof useBusPayment>['banks']
