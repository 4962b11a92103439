import { computed, reactive, shallowRef, watch } from 'vue'
import type { Id } from '@/common/api/call'
import { lifeMaterialSaleOrderAfterAdd, materialSaleOrderGetInfo } from '@/common/api/mall'
import { useOnward } from '@/common/use/useOnward'
import { useRecord } from '@/common/use/useRecord'
import { useSecondTap } from '@/common/use/useSecondTap'
import { useSending } from '@/common/use/useSending'
import { alert } from '@/common/util/toast'
import { afterSaleUrl } from '@/features/mall/afterSalePages'
import { AFTER_TYPE, allowedTypes } from '@/features/mall/afterStatus'
import type { Label } from '@/features/order/useLabels'
import { useUploads } from '@/features/pictures/useUploads'
import { onLoad, usePage } from '@/shell/lifecycle'
import { TIP, chosenLines, newRequestOf, refundMaxAmount } from './refund'

const MOST_PHOTOS = 9

/** An after-sale request for the lines that the query names, from the order's arrival to the new request's page. */
export function useApplication() {
  const { orderId = '', afterSaleGoods = '', afterSaleType = '' } = usePage().query
  const [onward, isSecondTap, uploads] = [useOnward(), useSecondTap(), useUploads(MOST_PHOTOS)]

  const askOrder = async () => (await materialSaleOrderGetInfo(orderId)).data
  const { record: orderInfo, hasFailed, load: getOrderDetail } = useRecord(askOrder)
  const afterSaleList = computed(() => (orderInfo.value ? chosenLines(orderInfo.value, afterSaleGoods) : []))
  const most = computed(() => (orderInfo.value ? refundMaxAmount(orderInfo.value, afterSaleList.value) : ''))

  const form = reactive({ afterType: afterSaleType, refundAmount: '', refundDescribe: '' })
  const selectReason = shallowRef<Label>()

  watch(orderInfo, (order) => {
    form.refundAmount = most.value
    // A link may name any type.
    if (!allowedTypes(order).some(({ value }) => value === form.afterType)) form.afterType = String(AFTER_TYPE.refund)
  })

  let hasTried = false

  /** The answer to an earlier try may have been lost on its way back. */
  async function findRequest(): Promise<Id | undefined> {
    const order = hasTried ? await askOrder() : undefined
    return order ? newRequestOf(afterSaleList.value, chosenLines(order, afterSaleGoods)) : undefined
  }

  async function addRequest(refundReason: string): Promise<Id | undefined> {
    hasTried = true
    const { code, msg } = await lifeMaterialSaleOrderAfterAdd({
      ...form,
      orderId,
      saleOrderGoodsIds: afterSaleGoods,
      refundReason,
      refundFileIds: uploads.fileIds.value,
      refundPoint: orderInfo.value?.payPoints ?? '',
    })
    if (code === 200) return msg
    if (msg) alert(msg)
  }

  let requestId: Id | undefined

  const { isSending, send } = useSending(async () => {
    if (!selectReason.value) return alert(TIP.noReason)
    if (!form.refundAmount) return alert(TIP.noAmount)
    if (!uploads.checkSettled() || !(await uploads.dropFailed())) return
    requestId ??= (await findRequest()) ?? (await addRequest(selectReason.value.text))
    if (requestId === undefined) return
    await onward.untilUncovered()
    await onward.redirectTo(afterSaleUrl(requestId))
  })

  const handleConfirmAfterSale = () => void (isSecondTap() || send())

  onLoad(getOrderDetail)

  return {
    order: { orderInfo, hasFailed, getOrderDetail, afterSaleList, most },
    form,
    selectReason,
    uploads,
    isSending,
    handleConfirmAfterSale,
  }
}
