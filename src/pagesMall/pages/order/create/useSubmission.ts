import { type Ref, computed, shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import { pointsOrderSubmitOrder, saleOrderSaleHisOrder, saleOrderSubmitOrder } from '@/common/api/mall'
import { getBaseUrl } from '@/common/env'
import { inTime } from '@/common/loading/inTime'
import { goWebview } from '@/common/opening/openPages'
import { isUnanswered } from '@/common/request'
import { useIndicator } from '@/common/sending/useIndicator'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { openAppUrl, openWebviewUrl } from '@/features/bridge/driverApp'
import { batchCashierUrl, orderUrl } from '@/features/mall/order'
import { MALL_ORDERS } from '@/features/mall/orderList'
import { openCashier, openOrderTab } from '@/features/placing/orderTab'
import { t } from '@/locale'
import { pageUrl } from '@/shell/address'
import { useStore } from '@/store'
import { mallOrders } from './orders'
import type { PricedOrder } from './pricing'
import { redemptionOf, shopOrderOf } from './requests'

/** Leads on from an order that was placed. */
type Next = () => unknown

/** Milliseconds that the way to the cashier waits for the batch. The cashier itself loads it again. */
const BATCH_PATIENCE = 3000

type Needs = {
  /** Whether the address has changed since the passenger saw it. */
  hasMoved: () => Promise<boolean>
  onRefused: () => unknown
}

/** Places the order, once. In a driver app the page stays open, and a further tap only opens the order again. */
export function useSubmission(
  order: Ref<PricedOrder>,
  refusal: Ref<string | undefined>,
  { hasMoved, onRefused }: Needs,
) {
  const store = useStore()
  const { place, wayOn } = mallOrders.usePlacing()
  const withIndicator = useIndicator()
  const next = shallowRef<Next>()

  async function createShopOrder(): Promise<Next | undefined> {
    const { data } = await saleOrderSubmitOrder(shopOrderOf(order.value))
    if (!data?.id) return
    const askBatch = () => saleOrderSaleHisOrder({ batchId: data.batchId })
    await inTime(askBatch, { patience: BATCH_PATIENCE, isQuiet: true }).catch(() => {})
    return () => openCashier(pageUrl(batchCashierUrl(data), { prevType: 'create' }), MALL_ORDERS, orderUrl(data.id))
  }

  function showSuccess(id: Id) {
    const path = `${getBaseUrl('member_url')}/pages/mall/shopMall/success`
    const url = pageUrl(path, { id, orderType: 'shop', appTitle: '兌換成功' })
    if (!store.isDriverApp) return goWebview(url, true, 'redirectTo')
    openWebviewUrl(pageUrl(url, { channelId: store.driverAppData?.channelId, backType: 6 }), 'redirectTo')
  }

  function payRest(orderId: Id) {
    const query = { orderType: 'SHOP', orderSubType: 'POINTS', orderId, prevType: 'create' }
    if (!store.isDriverApp)
      return openCashier(pageUrl('/pages/order/paymentOrder', query), MALL_ORDERS, orderUrl(orderId))
    // Without the channel the app ignores the one-time code that signs the driver in.
    return openAppUrl(
      pageUrl('quvano://pages/order/paymentOrder', { ...query, channelId: store.driverAppData?.channelId }),
    )
  }

  async function createPointOrder(): Promise<Next | undefined> {
    const leadOn = Number(order.value.payTotalAmount) === 0 ? showSuccess : payRest
    const { data } = await pointsOrderSubmitOrder(redemptionOf(order.value))
    if (!data?.relatedOrderId) return
    return () => leadOn(data.relatedOrderId)
  }

  async function create(): Promise<Next | undefined> {
    try {
      return await withIndicator(order.value.kind === 'points' ? createPointOrder : createShopOrder)
    } catch (failure) {
      if (!isUnanswered(failure)) void onRefused()
      throw failure
    }
  }

  const { isSending, send: handleCreateOrder } = useSending(async () => {
    if (!next.value && refusal.value) return alert(t(refusal.value))
    if (!next.value && (await withIndicator(hasMoved))) return alert(t('ordering.addressChanged'))
    next.value ??= await place(create)
    if (next.value) await wayOn({ here: next.value, away: () => openOrderTab(MALL_ORDERS) })
  })

  /** An order that was placed, or is being placed, can't be changed any more. */
  const isLocked = computed(() => isSending.value || next.value !== undefined)
  return { isLocked, handleCreateOrder }
}
