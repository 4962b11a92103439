import { computed, nextTick, ref, watch } from 'vue'
import { type ThirdPartyTransaction, getThirdPartyOrderDetail } from '@/common/api/partner'
import { purchasePayConfig } from '@/common/api/pay'
import { usePolling } from '@/common/loading/usePolling'
import { useBack } from '@/common/sending/useBack'
import { useOnward } from '@/common/sending/useOnward'
import { alert } from '@/common/showing/toast'
import { accDiv, accSub } from '@/common/text/number'
import { momentOf } from '@/common/time/date'
import { useDelay } from '@/common/time/useDelay'
import { type H5BridgeReply, paymentLeft } from '@/features/bridge/protocol'
import { type Payable, nothingToPay } from '@/features/payment/useChannels'
import { useCheckout } from '@/features/payment/useCheckout'
import { useClosing } from '@/features/payment/useClosing'
import { paymentOf } from '@/features/payment/useOrderMoney'
import type { Outcome } from '@/features/payment/waysToPay'
import { t } from '@/locale'
import { pageUrl, readOwnRecord } from '@/shell/address'
import { showDialog } from '@/shell/dialog'
import { onBackPress, onLoad, onShow, onUnload, usePage } from '@/shell/lifecycle'
import { useStore } from '@/store'
import { type PartnerCoupon, amountDue } from './amountDue'
import { paidReply, unpaidReply } from './replies'

const PAID = 'S'
const ENDED_UNPAID = ['R', 'F', 'C']
const USUAL_MINUTES = 1

/**
 * The cashier of a partner's transaction. The partner's page gets exactly one answer, however the passenger leaves this
 * page.
 */
export function usePartnerCashier() {
  const page = usePage()
  const { transactionId = '', orderType, appEname = '' } = page.query
  const couponInfo = readOwnRecord<PartnerCoupon>(page, 'couponInfo') ?? {}
  /** The ordinary-taxi service, whose fares have payment coupons and never close. */
  const isTaxi = appEname === 'KESTO'
  const store = useStore()
  const onward = useOnward()
  const goBack = useBack()
  const delay = useDelay()
  const closing = useClosing()

  const isPaymentTip = ref(false)
  const isAskingToLeave = ref(false)
  /** The passenger says that the order is paid, and waits for the back end to confirm it. */
  const isConfirmed = ref(false)
  /** The transaction as the back end last reported it. */
  let known: ThirdPartyTransaction | undefined
  /** The answer to the partner. The first result sets it, and later ones change nothing. */
  let reply: H5BridgeReply | undefined
  /** The last step after the result. It waits while another page lies on top. */
  let lastStep: (() => unknown) | undefined

  function end(answer: H5BridgeReply, step: () => unknown) {
    reply = answer
    lastStep = step
    poll.stop()
    isPaymentTip.value = isAskingToLeave.value = false
    step()
  }

  async function tellFailure() {
    if (!onward.isHere()) return
    lastStep = goBack
    await showDialog({
      title: t('outside.paymentOrder.cancelTitle'),
      content: [
        t('outside.paymentOrder.cancelContent'),
        money.mayHavePaid.value ? t('payment.closed.perhapsPaid') : '',
      ].join('\n'),
      confirmText: t('outside.paymentOrder.confirmText'),
      showCancel: false,
    })
    await goBack()
  }

  function take(transaction: ThirdPartyTransaction | null) {
    if (reply || !transaction) return
    known = transaction
    const { orderNo, thirdOrderNo, txnResult } = transaction
    if (ENDED_UNPAID.includes(txnResult)) return end(unpaidReply(transaction), tellFailure)
    if (txnResult !== PAID) return
    if (isConfirmed.value) return end(paidReply(transaction), goBack)
    const orderAmount = money.amount.value ?? amountOf(transaction)
    const successPage = pageUrl('/pages/outside/paySuccess', { orderNo, thirdOrderNo, orderAmount })
    end(paidReply(transaction, 0), () => onward.redirectTo(successPage))
  }

  const fullAmountOf = ({ txnAmount }: ThirdPartyTransaction) => accDiv(txnAmount, 100)
  const amountOf = (transaction: ThirdPartyTransaction) => amountDue(fullAmountOf(transaction), couponInfo)

  function startCountdown({ payTimeOut, createTime }: ThirdPartyTransaction) {
    const deadline = Number.parseInt(String(payTimeOut), 10)
    if (deadline) closing.closeAt(momentOf(deadline))
    else void closing.closeAfter(createTime, 'thirdOrderCloseTime', USUAL_MINUTES)
  }

  async function load(): Promise<Payable> {
    const { data } = await getThirdPartyOrderDetail(transactionId)
    if (!data) throw nothingToPay(t('payment.noOrder'))
    money.recall(paymentOf('partner', transactionId))
    take(data)
    pollIfOwed({ isLater: true })
    if (!isTaxi) startCountdown(data)
    const amount = amountOf(data)
    const couponAmount = accSub(fullAmountOf(data), amount) || undefined
    const couponQuery = { businessType: appEname, orderId: transactionId, couponAmount }
    return { amount, businessType: appEname, couponQuery: isTaxi && !reply ? couponQuery : undefined }
  }

  const poll = usePolling(
    async (ask): Promise<boolean> => {
      take((await ask(() => getThirdPartyOrderDetail(transactionId))).data)
      if (isConfirmed.value && !reply) alert(t('outside.paymentOrder.notArrived'))
      isConfirmed.value = false
      return money.isAwaited.value
    },
    { interval: 1000, onFailure: () => (isConfirmed.value = false) },
  )

  function pollIfOwed(options?: { isLater: boolean }) {
    if (!reply && money.isAwaited.value) poll.start(options)
  }

  async function onOutcome(outcome: Outcome) {
    if (!poll.isPolling.value) pollIfOwed({ isLater: true })
    if (outcome === 'missing' || outcome === 'cancelled') return
    await delay(1000)
    // If the payment is known already, the passenger isn't asked about it.
    isPaymentTip.value = !reply && !isAskingToLeave.value && !money.isTaken.value
  }

  const checkout = useCheckout({
    returnPage: pageUrl('/pages/order/index', { businessCode: appEname }),
    load,
    request: (choice) =>
      purchasePayConfig({
        ...choice,
        orderId: transactionId,
        orderType,
        businessType: appEname,
        orderCustomerCouponId: couponInfo.id || undefined,
      }),
    isPayable: (): boolean => !reply && !closing.isOver.value && Number(checkout.channels.orderAmount.value) > 0,
    isWaiting: () => isConfirmed.value,
    onOutcome,
  })
  const { money } = checkout

  function confirmPaid() {
    if (!isPaymentTip.value) return
    isPaymentTip.value = false
    isConfirmed.value = true
    poll.start()
  }

  // The question urges the passenger to pay, which isn't possible any more when the time is over.
  watch(closing.isOver, () => (isAskingToLeave.value = false))

  onLoad(() => void checkout.start())
  onShow(() => {
    if (lastStep) void nextTick(lastStep)
    // The order may have been paid elsewhere meanwhile.
    else if (checkout.channels.orderAmount.value !== undefined) poll.start({ isQuiet: !money.isAwaited.value })
  })
  onBackPress((from) => {
    const isDue = !reply && !closing.isOver.value && !money.isTaken.value && !checkout.isRefused.value
    if (from !== 'backbutton' || !isDue || isAskingToLeave.value) return false
    return (isAskingToLeave.value = true)
  })
  onUnload(() => {
    // The partner must not ask again for money that was taken and only has to be booked.
    reply ??= known && money.isCharged.value ? paidReply(known) : paymentLeft()
    store.updateThirdAction({ isChange: true, data: reply })
  })

  return {
    checkout,
    countdown: computed(() => (isTaxi ? undefined : closing.countdown.value)),
    isTimedOut: closing.isOver,
    isPaymentTip,
    isAskingToLeave,
    confirmPaid,
    leave: () => goBack(),
  }
}
