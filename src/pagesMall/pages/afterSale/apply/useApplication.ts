import { computed, reactive, shallowRef, watch } from 'vue'
import { lifeMaterialSaleOrderAfterAdd, materialSaleOrderGetInfo } from '@/common/api/mall'
import { useDraft } from '@/common/keeping/useDraft'
import { useKeptInAddress } from '@/common/keeping/useKeptInAddress'
import { useRecord } from '@/common/loading/useRecord'
import { orReload } from '@/common/sending/reload'
import { useOnward } from '@/common/sending/useOnward'
import { useSecondTap } from '@/common/sending/useSecondTap'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { afterSaleUrl } from '@/features/mall/afterSalePages'
import { AFTER_TYPE, allowedTypes } from '@/features/mall/afterStatus'
import { orderUrl } from '@/features/mall/order'
import type { Label } from '@/features/order/useLabels'
import { type KeptPicture, useUploads } from '@/features/pictures/useUploads'
import { onLoad, usePage } from '@/shell/lifecycle'
import { TIP, chosenLines, detourOf, lowerOf, refundMaxAmount } from './refund'

const MOST_PHOTOS = 9

/** The entries that take time to write or to find again, and an amount that the passenger has lowered. */
type Written = { refundDescribe: string; refundAmount?: string; reason?: Label; photos?: KeptPicture[] }

/**
 * The requests on their way, by order. They go on when their page closes, since the passenger may go back and apply
 * again.
 */
const underWay = new Map<string, Promise<unknown>>()

/** The form of an after-sale request for the lines in the query, until the new request's page opens. */
export function useApplication() {
  const { orderId = '', afterSaleGoods = '', afterSaleType = '' } = usePage().query
  const [onward, isSecondTap] = [useOnward(), useSecondTap()]

  async function askOrder() {
    const request = underWay.get(orderId)
    if (request) await Promise.allSettled([request])
    return (await materialSaleOrderGetInfo(orderId)).data
  }

  const loading = useRecord(askOrder)
  const { record: orderInfo } = loading
  const afterSaleList = computed(() => (orderInfo.value ? chosenLines(orderInfo.value, afterSaleGoods) : []))
  const most = computed(() => (orderInfo.value ? refundMaxAmount(orderInfo.value, afterSaleList.value) : ''))

  const draft = useDraft<Written>('afterSaleDraft', `${orderId} ${afterSaleGoods}`)
  const { refundDescribe = '', refundAmount = '', reason, photos } = draft.left ?? {}
  const form = reactive({ afterType: afterSaleType, refundAmount, refundDescribe })
  const selectReason = shallowRef(reason)
  const uploads = useUploads(MOST_PHOTOS, photos)
  const loweredAmount = () => (form.refundAmount === most.value ? undefined : form.refundAmount)
  watch([() => form.refundDescribe, loweredAmount, selectReason, uploads.kept], ([text, amount, label, photos]) =>
    draft.keep({ refundDescribe: text, refundAmount: amount, reason: label, photos }),
  )
  useKeptInAddress(() => ({ afterSaleType: form.afterType }))

  async function leaveFor(address: string) {
    await onward.untilUncovered()
    await onward.redirectTo(address)
  }

  watch(orderInfo, (order) => {
    const detour = order && detourOf(order, afterSaleGoods)
    if (detour) return void leaveFor(detour)
    form.refundAmount = form.refundAmount ? lowerOf(form.refundAmount, most.value) : most.value
    // A link may name any type, also one that the order doesn't allow.
    if (!allowedTypes(order).some(({ value }) => value === form.afterType)) form.afterType = String(AFTER_TYPE.refund)
  })

  let hasTried = false

  /** Looks for the request of an earlier try whose answer was lost. */
  async function findDetour() {
    const order = hasTried ? await askOrder() : undefined
    return order ? detourOf(order, afterSaleGoods) : undefined
  }

  /** Files the request, and gives the address of its page. */
  async function addRequest(refundReason: string) {
    hasTried = true
    const adding = lifeMaterialSaleOrderAfterAdd({
      ...form,
      orderId,
      saleOrderGoodsIds: afterSaleGoods,
      refundReason,
      refundFileIds: uploads.fileIds.value,
      refundPoint: orderInfo.value?.payPoints ?? '',
    })
    underWay.set(orderId, adding)
    const { code, msg } = await orReload(
      adding.finally(() => underWay.delete(orderId)),
      loading.load,
    )
    if (code === 200) return msg ? afterSaleUrl(msg) : orderUrl(orderId)
    if (msg) alert(msg)
  }

  let next: string | undefined

  const { isSending, send } = useSending(async () => {
    if (!selectReason.value) return alert(TIP.noReason)
    if (!form.refundAmount) return alert(TIP.noAmount)
    if (!uploads.checkSettled() || !(await uploads.dropFailed())) return
    next ??= (await findDetour()) ?? (await addRequest(selectReason.value.text))
    if (!next) return
    draft.drop()
    await leaveFor(next)
  })

  const handleConfirmAfterSale = () => void (isSecondTap() || send())

  onLoad(loading.load)

  return {
    order: { loading, orderInfo, afterSaleList, most },
    form,
    selectReason,
    uploads,
    isSending,
    handleConfirmAfterSale,
  }
}
