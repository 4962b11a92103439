import { pageUrl, switchTab } from '@/shell/navigation'
import { useStore } from '@/store'

export type OrdersOf = { type: string; businessCode: string }

/** Shows the orders of one business. The order tab reads `type` when it loads, and `businessCode` when it is shown again. */
export function openOrderTab({ type, businessCode }: OrdersOf) {
  useStore().updateOrderOpenListType({ type, businessCode })
  return switchTab(pageUrl('/pages/order/index', { type }))
}
