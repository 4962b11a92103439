import { ORDER_KINDS, factsOf } from '@/common/const/order'
import { type Query, pageUrl } from '@/shell/address'
import type { CashierQuery } from './query'

export type WayOut =
  /** Back to the page below. `memberPage` is a path of the member site that opens over it. */
  | { to: 'back'; memberPage?: string }
  /** To the order tab. `request` tells the tab what to show, and `detail` opens over it. */
  | { to: 'orders'; request: Query; detail?: string }

type Situation = {
  /** The paths of the pages below the cashier. */
  stack: string[]
  isLoaded: boolean
  paySuccess: boolean
}

const ORDERING_PAGES: (string | undefined)[] = Object.values(ORDER_KINDS).map(({ orderingPage }) => orderingPage)

/** The request for the order tab to show the orders of this kind. */
export function ordersLike({ orderType: type }: Pick<CashierQuery, 'orderType'>): Query {
  const { business } = factsOf(type)
  return { type, ...(business && { businessCode: business }) }
}

/** The page to which a passenger comes after the cashier. */
export function wayOutOf(query: CashierQuery, { stack, isLoaded, paySuccess }: Situation): WayOut {
  const { orderType: type, orderId, isNew } = query
  const { isCharter, detail } = factsOf(type)
  if (type === 'TRANSFER' || (isCharter && isLoaded)) {
    const businessCode = type === 'TRANSFER' ? type : 'TRAVEL_CHARTER'
    return { to: 'orders', request: { type, orderId, businessCode, paySuccess: String(paySuccess) } }
  }
  if (type === 'POINTS_MALL' && isNew)
    return { to: 'back', memberPage: pageUrl('/pages/mall/shopOrder/detail', { id: orderId }) }
  // The cashier has replaced the mall's order confirmation, so that isn't on the stack.
  const isJustPlaced = (type === 'SHOP' && isNew) || stack.some((path) => ORDERING_PAGES.includes(path))
  if (!isJustPlaced) return { to: 'back' }
  return { to: 'orders', request: ordersLike(query), detail: detail && pageUrl(detail, { orderId }) }
}
