import { computed, ref } from 'vue'
import type { Id } from '@/common/api/call'
import { type PurchaseOrder, type RefundRequest, getLifeOrderInfo, orderRefund } from '@/common/api/purchase'
import { ORDER_LABEL } from '@/common/const/order'
import { asFromHere } from '@/common/request'
import { changeFrom } from '@/common/sending/changeFrom'
import { lookAgain } from '@/common/sending/lookAgain'
import { useIndicator } from '@/common/sending/useIndicator'
import { alert } from '@/common/showing/toast'
import { LABELS_OF, useLabels } from '@/features/order/useLabels'
import { t } from '@/locale'
import { onLoad, usePage } from '@/shell/lifecycle'
import { useMessage } from '../handOver'
import { useOrderChange } from '../useOrderChange'
import { VOUCHER, vouchersIn } from '../vouchers'
import { areBookedAnew, countLeft, isRefundOut, refundOf, vouchersToReturn } from './refund'

export const refundText = (key: string) => t(`order.groupPurchase_applyForRefund.${key}`)

export function useRefund() {
  const message = useMessage('sendInfo')
  const { loading: reasons, labels: refundReason, isLoaded, load } = useLabels(ORDER_LABEL.REFUND, LABELS_OF.deal)
  const withIndicator = useIndicator()
  const value = ref(1)
  const explain = ref('')
  const refundItem = ref<Id>()
  const isShowRefund = ref(false)

  const info = computed(() => message.value?.info)
  const ticket = computed(() => vouchersIn(info.value?.ticket, VOUCHER.toBeUsed))
  const toReturn = computed(() => vouchersToReturn(ticket.value, value.value))
  const refund = computed(() => refundOf(toReturn.value))

  function askReason() {
    isShowRefund.value = true
    if (!isLoaded.value) void load()
  }

  /** Takes over the order when its vouchers have been used, booked or returned meanwhile. */
  function learn(order: PurchaseOrder) {
    const chosen = toReturn.value
    message.value = { info: order }
    value.value = countLeft(ticket.value, chosen)
  }

  function form() {
    if (!info.value || !refund.value) return
    if (refundItem.value === undefined) return void alert(refundText('selectReason'))
    const { id: orderId, orderNo } = info.value
    return { orderId, orderNo, ...refund.value, refundReason: refundItem.value, refundRemark: explain.value }
  }

  const refundOrder = changeFrom(usePage(), orderRefund)

  /** Refuses, in place of the back end, to return a voucher that was booked on another phone. */
  async function send(body: RefundRequest) {
    const sendRefund = asFromHere(refundOrder)
    const now = await lookAgain(() => getLifeOrderInfo(body.orderId))
    if (now?.data && areBookedAnew(toReturn.value, now.data)) throw { code: 500, msg: t('ordering.orderChanged') }
    return sendRefund(body)
  }

  const { isSending, submit } = useOrderChange({
    form,
    send,
    isDone: isRefundOut,
    success: () => refundText('refundSubmit'),
    withIndicator,
    learn,
  })

  onLoad(load)
  return {
    info,
    ticket,
    value,
    toReturn,
    refund,
    explain,
    reasons,
    refundReason,
    refundItem,
    isShowRefund,
    askReason,
    isSending,
    submit,
  }
}
