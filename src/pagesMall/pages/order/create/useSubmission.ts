import { type Ref, computed, shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import { pointsOrderSubmitOrder, saleOrderSaleHisOrder, saleOrderSubmitOrder } from '@/common/api/mall'
import { getBaseUrl } from '@/common/env'
import { type TransportFailure, isUnanswered } from '@/common/request'
import { inTime } from '@/common/use/inTime'
import { useIndicator } from '@/common/use/useIndicator'
import { useOnward } from '@/common/use/useOnward'
import { useSending } from '@/common/use/useSending'
import { goWebview } from '@/common/util/openPages'
import { alert } from '@/common/util/toast'
import { openAppUrl, openWebviewUrl } from '@/features/bridge/driverApp'
import { batchCashierUrl } from '@/features/mall/order'
import { MALL_ORDERS } from '@/features/mall/orderList'
import { oneAtATime } from '@/features/order/oneAtATime'
import { offerOrders, placeOrder } from '@/features/order/placeOrder'
import { t } from '@/locale'
import { pageUrl } from '@/shell/address'
import { usePage } from '@/shell/lifecycle'
import { useStore } from '@/store'
import type { PricedOrder } from './pricing'
import { redemptionOf, shopOrderOf } from './requests'

/** Leads on from an order that exists. */
type WayOn = () => unknown

/** Milliseconds that the way to the cashier waits for the batch, which the cashier asks for again. */
const BATCH_PATIENCE = 3000

/** An answer that names no order tells no more than one that never came. */
const NO_ORDER: TransportFailure = { errMsg: 'request:fail no order' }

const mallOrders = oneAtATime()

/** Places the order, once. In the driver app the page stays, and a further tap only leads on again. */
export function useSubmission(order: Ref<PricedOrder>, refusal: Ref<string | undefined>, onRefused: () => unknown) {
  const store = useStore()
  const page = usePage()
  const onward = useOnward()
  const withIndicator = useIndicator()
  const wayOn = shallowRef<WayOn>()

  async function createShopOrder(): Promise<WayOn> {
    const { data } = await saleOrderSubmitOrder(shopOrderOf(order.value))
    if (!data?.id) throw NO_ORDER
    const askBatch = () => saleOrderSaleHisOrder({ batchId: data.batchId })
    await inTime(askBatch, { patience: BATCH_PATIENCE, isQuiet: true }).catch(() => {})
    return () => onward.redirectTo(pageUrl(batchCashierUrl(data), { prevType: 'create' }))
  }

  function showSuccess(id: Id) {
    const path = `${getBaseUrl('member_url')}/pages/mall/shopMall/success`
    const url = pageUrl(path, { id, orderType: 'shop', appTitle: '兌換成功' })
    if (!store.isDriverApp) return goWebview(url, true, 'redirectTo')
    openWebviewUrl(pageUrl(url, { channelId: store.driverAppData?.channelId, backType: 6 }), 'redirectTo')
  }

  function payRest(orderId: Id) {
    const query = { orderType: 'SHOP', orderSubType: 'POINTS', orderId, prevType: 'create' }
    if (!store.isDriverApp) return onward.redirectTo(pageUrl('/pages/order/paymentOrder', query))
    // Without the channel the app ignores the one-time code that signs the driver in.
    return openAppUrl(
      pageUrl('quvano://pages/order/paymentOrder', { ...query, channelId: store.driverAppData?.channelId }),
    )
  }

  async function createPointOrder(): Promise<WayOn> {
    const next = Number(order.value.payTotalAmount) === 0 ? showSuccess : payRest
    const { data } = await pointsOrderSubmitOrder(redemptionOf(order.value))
    if (!data?.relatedOrderId) throw NO_ORDER
    return () => next(data.relatedOrderId)
  }

  /** Nothing for who has signed out meanwhile. */
  async function place(): Promise<WayOn | undefined> {
    const create = order.value.kind === 'points' ? createPointOrder : createShopOrder
    try {
      return await mallOrders.send(() => placeOrder(() => withIndicator(create), MALL_ORDERS))
    } catch (failure) {
      if (!isUnanswered(failure)) void onRefused()
      throw failure
    }
  }

  const { isSending, send: handleCreateOrder } = useSending(async () => {
    if (!wayOn.value && refusal.value) return alert(t(refusal.value))
    if (!wayOn.value && mallOrders.isOut()) return alert(t('booking.order.stillOut'))
    wayOn.value ??= await place()
    if (!wayOn.value) return
    if (page.isClosed) return offerOrders(t('ordering.placed'), MALL_ORDERS)
    await onward.untilUncovered()
    if (onward.isHere()) await wayOn.value()
  })

  /** What is ordered, or on its way, can't be changed any more. */
  const isLocked = computed(() => isSending.value || wayOn.value !== undefined)
  return { isLocked, handleCreateOrder }
}
