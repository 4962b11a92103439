import { pageUrl, switchTab } from '@/shell/navigation'
import { useStore } from '@/store'

export type OrdersOf = { type: string; businessCode: string }

/** Shows the orders of a business. The order tab reads `type` when it loads, and `businessCode` when it shows again. */
export function openOrderTab({ type, businessCode }: OrdersOf) {
  useStore().updateOrderOpenListType({ type, businessCode })
  return switchTab(pageUrl('/pages/order/index', { type }))
}
