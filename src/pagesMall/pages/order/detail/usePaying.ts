import { ref, shallowRef } from 'vue'
import { type MaterialSaleOrder, saleOrderSaleHisOrder } from '@/common/api/mall'
import { useIndicator } from '@/common/sending/useIndicator'
import { useOnward } from '@/common/sending/useOnward'
import { useSecondTap } from '@/common/sending/useSecondTap'
import { useSending } from '@/common/sending/useSending'
import { isOn } from '@/common/text/codes'
import { batchCashierUrl, isPointsOrder } from '@/features/mall/order'
import { isCancelled } from '@/features/mall/states'
import { pageUrl } from '@/shell/address'
import { useStore } from '@/store'

/**
 * The way to the cashier. If the batch has several orders, they are shown first. If nothing is left to pay, `onSettled`
 * is called.
 */
export function usePaying(onSettled: () => void) {
  const [onward, withIndicator, isSecondTap] = [useOnward(), useIndicator(), useSecondTap()]
  const store = useStore()
  const payTogetherOrderList = shallowRef<MaterialSaleOrder[]>([])
  const isPayTogetherShow = ref(false)

  const { send } = useSending(async (order: MaterialSaleOrder) => {
    if (isPointsOrder(order))
      return onward.navigateTo(
        pageUrl('/pages/order/paymentOrder', {
          orderType: 'SHOP',
          orderSubType: 'POINTS',
          orderId: order.id,
          channelId: store.driverAppData?.channelId,
        }),
      )
    // Without a batch the answer would contain all the passenger's orders.
    if (!order.batchId) return
    const rows = (await withIndicator(() => saleOrderSaleHisOrder({ batchId: order.batchId }))).rows ?? []
    const own = rows.find(({ id }) => String(id) === String(order.id))
    if (own && (isCancelled(own) || isOn(own.payStatus))) return void onSettled()
    if (rows.length === 1) return onward.navigateTo(batchCashierUrl(rows[0]!))
    payTogetherOrderList.value = rows
    isPayTogetherShow.value = rows.length > 1
  })

  // The confirm button of the cancel popup lies over the button that pays.
  const handlePayOrder = (order: MaterialSaleOrder) => void (isSecondTap() || send(order))

  return { payTogetherOrderList, isPayTogetherShow, handlePayOrder }
}
