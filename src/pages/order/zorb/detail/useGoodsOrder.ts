import { computed, ref, watch } from 'vue'
import { answerOf } from '@/common/answerOf'
import { ZorbOrderConfirmReceipt, type ZorbStatus, getZorbOrderCancel, getZorbOrderDetail } from '@/common/api/zorb'
import { andReload } from '@/common/sending/reload'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { twoDigits } from '@/common/time/countdown'
import { momentOf } from '@/common/time/date'
import { tellRow } from '@/features/order/rowChanges'
import { useOrderDetail } from '@/features/order/useOrderDetail'
import { isMeant } from '@/features/payment/isMeant'
import { paymentOf } from '@/features/payment/useOrderMoney'
import { t } from '@/locale'
import { usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'

const MINUTE = 60_000

export function useGoodsOrder() {
  const { orderId = '' } = usePage().query
  const payment = paymentOf('ZORB', orderId)
  const { order, loading, isConfirming, hasCountdown, left, load } = useOrderDetail({
    payment,
    request: () => getZorbOrderDetail(orderId),
    isUnpaid: ({ status }) => status === 'UNPAID',
    // Without the operator's setting there is no countdown, since goods have no usual time to pay.
    closesAt: ({ createdTime }, config) =>
      momentOf(Number(createdTime)) + Number(config.zorbOrderCloseTime || NaN) * MINUTE,
  })
  const showMask = ref(false)
  const showReceiptMask = ref(false)

  const timeLeft = computed(() => {
    if (!hasCountdown.value || isConfirming.value || order.value?.status !== 'UNPAID') return ''
    const { totalSeconds, seconds } = left.value
    return `剩餘 ${twoDigits(Math.floor(totalSeconds / 60))}分${twoDigits(seconds)}秒`
  })

  function closeQuestions() {
    showMask.value = showReceiptMask.value = false
  }

  const { isSending, send } = useSending(
    async (request: typeof getZorbOrderCancel, status: ZorbStatus, toast: string) => {
      closeQuestions()
      const step = answerOf(request(orderId)).then(() => (order.value = { ...order.value!, status }))
      await andReload(step, load)
      alert(toast)
    },
  )

  async function cancel() {
    if (await isMeant('cancel', payment, () => showMask.value))
      return send(getZorbOrderCancel, 'CANCELED', t('order.groupPurchase_groupPurchase.userCancelled'))
    closeQuestions()
  }

  async function pay() {
    const cashier = await navigateTo(pageUrl('/pages/order/paymentOrder', { orderType: 'ZORB', orderId }))
    cashier.channel.on<{ value?: boolean } | undefined>('isRefresh', (message) => message?.value && load())
  }

  watch([() => order.value?.status, isConfirming], closeQuestions)
  watch(order, (now) => now && tellRow({ listType: 'goods', id: orderId, status: now.status, amount: now.amount }))

  return {
    payment,
    order,
    loading,
    isConfirming,
    load,
    timeLeft,
    showMask,
    showReceiptMask,
    isSending,
    pay,
    cancel,
    confirmReceipt: () => send(ZorbOrderConfirmReceipt, 'RECEIVED', '確認收貨成功!'),
  }
}
