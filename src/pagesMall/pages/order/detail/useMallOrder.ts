import { watch } from 'vue'
import { type MaterialSaleOrder, materialSaleOrderGetInfo, saleOrderSaleHisOrder } from '@/common/api/mall'
import { inTime } from '@/common/loading/inTime'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useRecord } from '@/common/loading/useRecord'
import { rethrowBug } from '@/common/rethrowBug'
import { QVSUpdateTitle, setTokenToLogin } from '@/features/bridge/driverApp'
import { isPointsOrder, paymentOfMall } from '@/features/mall/order'
import { isCancelled, isUnPay } from '@/features/mall/states'
import { tellRow } from '@/features/order/rowChanges'
import { useUnpaidOrder } from '@/features/payment/useUnpaidOrder'
import { t } from '@/locale'
import { usePage } from '@/shell/lifecycle'
import { useStore } from '@/store'

const tellRowOf = ({ id, orderStatus, payStatus, orderAmount }: MaterialSaleOrder) =>
  tellRow({ listType: 'shopping', id, orderStatus, payStatus, orderAmount })

/**
 * Updates the rows of the other orders in the batch. They were paid or cancelled together with this one, and must no
 * longer ask for money.
 */
async function tellBatchOf({ id, batchId }: MaterialSaleOrder) {
  const { rows } = await inTime(() => saleOrderSaleHisOrder({ batchId }), { isQuiet: true })
  for (const other of rows ?? []) if (String(other.id) !== String(id)) tellRowOf(other)
}

/** The page's order, loaded at each show. The title and the rows of the order tab follow it. */
export function useMallOrder() {
  const [page, store] = [usePage(), useStore()]
  const { orderId = '' } = page.query

  const signedIn = setTokenToLogin(page.query)

  const loading = useRecord(async () => {
    const { data } = await materialSaleOrderGetInfo(orderId)
    return data?.id ? data : null
  })
  const { record: orderInfo, load: getOrderDetail } = loading

  function showTitle(order: MaterialSaleOrder) {
    const title = t(isUnPay(order) ? 'mall.order.continuePay' : 'navigationBarTitleText.mallOrderDetail')
    if (store.isDriverApp) return QVSUpdateTitle({ title })
    page.title.value = title
    page.barColor.background = isUnPay(order) ? '#FFD102' : '#FFFFFF'
  }

  watch(orderInfo, (order, before) => {
    if (!order) return
    showTitle(order)
    tellRowOf(order)
    // The order may have run out of time since the order tab loaded it.
    const isNewlySettled = before ? isUnPay(before) && !isUnPay(order) : isCancelled(order)
    if (isNewlySettled && order.batchId && !isPointsOrder(order)) tellBatchOf(order).catch(rethrowBug)
  })
  onShowOrChange(async () => {
    await signedIn
    await getOrderDetail()
  })

  const { isConfirming, isCharged } = useUnpaidOrder({
    payment: () => orderInfo.value && paymentOfMall(orderInfo.value),
    isUnpaid: () => orderInfo.value !== undefined && isUnPay(orderInfo.value),
    async load(ask) {
      const { data } = await ask(() => materialSaleOrderGetInfo(orderId))
      if (data?.id && !isUnPay(data)) orderInfo.value = data
    },
  })

  return { orderId, orderInfo, loading, isConfirming, isCharged, getOrderDetail }
}
