import { type Query, pageUrl } from '@/shell/address'
import { type CashierQuery, isCharter } from './query'

export type WayOut =
  /** `memberPage` is a path of the member site, which opens over the page that one comes back to. */
  | { to: 'back'; memberPage?: string }
  /** `request` tells the order tab what to show; `detail` opens over it. */
  | { to: 'orders'; request: Query; detail?: string }

type Situation = {
  /** The paths of the pages that would stay below. */
  stack: string[]
  isLoaded: boolean
  paySuccess: boolean
}

/** Nobody wants to come back to the form of an order that is placed. */
const ORDERING_PAGES = ['/pages/life/purchase/detail', '/pages/HkMacao/submitOrder', '/pagesMall/pages/order/create']

const HOMES = new Map<string, { businessCode?: string; detail?: string }>([
  ['purchase', { businessCode: 'LIFE', detail: '/pages/order/groupPurchase/groupPurchase' }],
  ['HkMacao', { businessCode: 'HK_MO_EXPRESS', detail: '/pages/order/general/expressLine' }],
  ['SHOP', { businessCode: 'SHOP', detail: '/pagesMall/pages/order/detail' }],
  ['CALL', { businessCode: 'VIDIV_EROD' }],
  ['ZORB', { detail: '/pages/order/zorb/detail' }],
])

/** Where a passenger who leaves the cashier comes to. */
export function wayOutOf(query: CashierQuery, { stack, isLoaded, paySuccess }: Situation): WayOut {
  const { orderType: type, orderId, isNew } = query
  if (type === 'TRANSFER' || (isCharter(query) && isLoaded)) {
    const businessCode = type === 'TRANSFER' ? type : 'TRAVEL_CHARTER'
    return { to: 'orders', request: { type, orderId, businessCode, paySuccess: String(paySuccess) } }
  }
  if (type === 'POINTS_MALL' && isNew)
    return { to: 'back', memberPage: pageUrl('/pages/mall/shopOrder/detail', { id: orderId }) }
  // The mall's confirmation gives its place to the cashier, and so is not on the stack.
  const isJustPlaced = (type === 'SHOP' && isNew) || stack.some((path) => ORDERING_PAGES.includes(path))
  if (!isJustPlaced) return { to: 'back' }
  const { businessCode, detail } = HOMES.get(type) ?? {}
  return {
    to: 'orders',
    request: { type, ...(businessCode && { businessCode }) },
    detail: detail && pageUrl(detail, { orderId }),
  }
}
