import { ref, watch } from 'vue'
import type { Id } from '@/common/api/call'
import { orderCancel } from '@/common/api/purchase'
import { ORDER_LABEL } from '@/common/const/order'
import { useSending } from '@/common/use/useSending'
import { alert } from '@/common/util/toast'
import { LABELS_OF, useLabels } from '@/features/order/useLabels'
import { onLoad } from '@/shell/lifecycle'
import { orderText } from '../orderText'

/** Sent where the reasons couldn't be loaded. */
const USUAL_REASON = 1

export function useCancelling(reload: () => Promise<void>) {
  const { loading: reasons, labels: cancelReason, isLoaded, load } = useLabels(ORDER_LABEL.CANCEL, LABELS_OF.deal)
  const cancelItem = ref<Id>(USUAL_REASON)
  const isShowCancel = ref(false)

  function ask() {
    isShowCancel.value = true
    if (!isLoaded.value) void load()
  }

  const { isSending, send: cancel } = useSending(async (orderId: Id) => {
    await orderCancel({ orderId, cancelReason: cancelItem.value })
    isShowCancel.value = false
    alert(orderText('userCancelled'))
    await reload()
  })

  watch(
    () => cancelReason.value[0]?.id,
    (first) => (cancelItem.value = first ?? USUAL_REASON),
  )
  onLoad(load)
  return { reasons, cancelReason, cancelItem, isShowCancel, isSending, ask, cancel }
}
