import { wait } from '@/common/time/wait'
import type { Query } from '@/shell/address'
import { holdHistory } from '@/shell/browserSteps'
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

/** Milliseconds for which the order tab shows before the page of the order opens over it. */
const BEFORE_DETAIL = 800

/**
 * Shows the order tab, and a moment later the page of one order over it. Some orders have no such page. The passenger may
 * have come here by a quick double step back, of which the second one must not lead out of the app.
 */
export function openOrder(request: Query, detail?: string): void {
  holdHistory(BEFORE_DETAIL)
  void switchTab(pageUrl('/pages/order/index', request))
  void thenOpen(BEFORE_DETAIL, () => detail && navigateTo(detail))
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
