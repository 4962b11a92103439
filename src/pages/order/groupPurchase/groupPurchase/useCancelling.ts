import { type Ref, ref, watch } from 'vue'
import { answerOf } from '@/common/answerOf'
import type { Id } from '@/common/api/call'
import { type PurchaseOrder, orderCancel } from '@/common/api/purchase'
import { ORDER_LABEL, PURCHASE_ORDER_STATUS } from '@/common/const/order'
import { andReload } from '@/common/sending/reload'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { LABELS_OF, useLabels } from '@/features/order/useLabels'
import { isMeant } from '@/features/payment/isMeant'
import { paymentOf } from '@/features/payment/useOrderMoney'
import { onLoad } from '@/shell/lifecycle'
import { orderText } from '../orderText'

/** The reason that is sent if the list of reasons couldn't be loaded. */
const USUAL_REASON = 1

export function useCancelling(order: Ref<PurchaseOrder | undefined>, reload: () => unknown) {
  const { loading: reasons, labels: cancelReason, isLoaded, load } = useLabels(ORDER_LABEL.CANCEL, LABELS_OF.deal)
  const cancelItem = ref<Id>(USUAL_REASON)
  const isShowCancel = ref(false)

  function ask() {
    isShowCancel.value = true
    if (!isLoaded.value) void load()
  }

  const { isSending, send: cancel } = useSending(async () => {
    const { id: orderId } = order.value!
    const isWanted = await isMeant('cancel', paymentOf('purchase', orderId), () => isShowCancel.value)
    if (!isWanted) return void (isShowCancel.value = false)
    const cancelling = answerOf(orderCancel({ orderId, cancelReason: cancelItem.value }))
    const showCancelled = () => (order.value = { ...order.value!, orderStatus: PURCHASE_ORDER_STATUS.canceled })
    await andReload(cancelling.then(showCancelled), reload)
    isShowCancel.value = false
    alert(orderText('userCancelled'))
  })

  watch(
    () => cancelReason.value[0]?.id,
    (first) => (cancelItem.value = first ?? USUAL_REASON),
  )
  onLoad(load)
  return { reasons, cancelReason, cancelItem, isShowCancel, isSending, ask, cancel }
}
