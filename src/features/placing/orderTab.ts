import { pageUrl, switchTab } from '@/shell/navigation'

export type OrdersOf = { type: string; businessCode: string }

/** Shows the orders of a business. */
export const openOrderTab = (orders: OrdersOf) => switchTab(pageUrl('/pages/order/index', orders))
