import { type Query, pageUrl } from '@/shell/address'
import { type CashierQuery, isCharter } from './query'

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

/** Pages with forms of an order. After the order is placed, nobody wants to come back to them. */
const ORDERING_PAGES = ['/pages/life/purchase/detail', '/pages/HkMacao/submitOrder', '/pagesMall/pages/order/create']

const HOMES = new Map<string, { businessCode?: string; detail?: string }>([
  ['purchase', { businessCode: 'LIFE', detail: '/pages/order/groupPurchase/groupPurchase' }],
  ['HkMacao', { businessCode: 'HK_MO_EXPRESS', detail: '/pages/order/general/expressLine' }],
  ['SHOP', { businessCode: 'SHOP', detail: '/pagesMall/pages/order/detail' }],
  ['CALL', { businessCode: 'VIDIV_EROD' }],
  ['ZORB', { detail: '/pages/order/zorb/detail' }],
  ['CHARTER_SURCHARGE', { businessCode: 'TRAVEL_CHARTER' }],
  ['CROSSBORDER', { businessCode: 'TRAVEL_CHARTER' }],
])

/** The request for the order tab to show the orders of this kind. */
export function ordersLike({ orderType: type }: Pick<CashierQuery, 'orderType'>): Query {
  const { businessCode } = HOMES.get(type) ?? {}
  return { type, ...(businessCode && { businessCode }) }
}

/** The page to which a passenger comes after the cashier. */
export function wayOutOf(query: CashierQuery, { stack, isLoaded, paySuccess }: Situation): WayOut {
  const { orderType: type, orderId, isNew } = query
  if (type === 'TRANSFER' || (isCharter(query) && isLoaded)) {
    const businessCode = type === 'TRANSFER' ? type : 'TRAVEL_CHARTER'
    return { to: 'orders', request: { type, orderId, businessCode, paySuccess: String(paySuccess) } }
  }
  if (type === 'POINTS_MALL' && isNew)
    return { to: 'back', memberPage: pageUrl('/pages/mall/shopOrder/detail', { id: orderId }) }
  // The cashier has replaced the mall's order confirmation, so that isn't on the stack.
  const isJustPlaced = (type === 'SHOP' && isNew) || stack.some((path) => ORDERING_PAGES.includes(path))
  if (!isJustPlaced) return { to: 'back' }
  const { detail } = HOMES.get(type) ?? {}
  return { to: 'orders', request: ordersLike(query), detail: detail && pageUrl(detail, { orderId }) }
}
