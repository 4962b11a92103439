import { wait } from '@/common/time/wait'
import type { Query } from '@/shell/address'
import { currentPage, navigateTo, pageUrl, redirectTo, switchTab } from '@/shell/navigation'

export type OrdersOf = { type: string; businessCode: string }

/** Shows the orders of a business. */
export const openOrderTab = (orders: OrdersOf) => switchTab(pageUrl('/pages/order/index', orders))

/**
 * Opens a page after a pause, even if the page that wants it has gone, but not if the passenger has opened another one
 * meanwhile. Until then the way back does nothing: a second press on the order tab would quit the app.
 */
export async function thenOpen(milliseconds: number, open: () => unknown): Promise<void> {
  const landing = currentPage()
  const freeBack = landing.add('backPress', (from) => from === 'backbutton')
  await wait(milliseconds)
  freeBack()
  if (currentPage() === landing) open()
}

/** Shows the order tab, and a moment later the page of one order over it. Some orders have no such page. */
export function openOrder(request: Query, detail?: string): void {
  void switchTab(pageUrl('/pages/order/index', request))
  if (detail) void thenOpen(800, () => navigateTo(detail))
}

/**
 * Opens the cashier of a new order in place of the order's form. The cashier leads back to the order. Until its file has
 * come this function does so, or the passenger would be back among the goods as if nothing had been ordered.
 */
export function openCashier(cashier: string, orders: OrdersOf, detail: string) {
  const opening = redirectTo(cashier)
  const page = currentPage()
  page.add('backPress', (from) => {
    if (from !== 'backbutton' || page.component.value) return false
    openOrder(orders, detail)
    return true
  })
  return opening
}
