import type { AppBusinessConfig } from '../../src/common/api/order'
import { defineSwitch } from '../business'
import { mallOrders, statusOf } from '../mall/orders'
import type { Customer } from '../passengers'
import { type Kind, allOrders, dueOf } from './book'

/** The first tabs in their order, each with the kind of its orders. */
const KINDS: Record<string, Kind> = {
  VIDIV_EROD: 'CALL',
  HK_MO_EXPRESS: 'EXPRESS',
  LIFE: 'SALE',
  SHOP: 'SHOP',
  ZORB: 'ZORB',
  TRAVEL_CHARTER: 'TRAVEL_CHARTER',
}
/** The states that the mall's badge counts: unpaid, to be sent, on the way, refund under way. */
const MALL_COUNTS = ['0', '20', '30', '40']

export const badges = defineSwitch<number | undefined>('order.badges', 'The badges of the order tab', {
  'count the orders': undefined,
  'are all 0': 0,
  'are all 99': 99,
  'are all 100': 100,
})

function countsOf(businessCode: string, passenger: Customer): Partial<AppBusinessConfig> {
  const count = (orders: unknown[]) => badges.value() ?? orders.length
  const own = allOrders().filter(({ kind, customerId }) => kind === KINDS[businessCode] && customerId === passenger.id)
  const remindNum = count(own.filter((order) => dueOf(order) !== null))
  if (businessCode !== 'SHOP') return { remindNum }
  const inState = (status: string) => mallOrders.of(passenger).filter((order) => String(statusOf(order)) === status)
  return { remindNum, remindNumMap: Object.fromEntries(MALL_COUNTS.map((status) => [status, count(inState(status))])) }
}

function placeOf({ businessCode }: AppBusinessConfig) {
  const first = Object.keys(KINDS)
  return first.includes(businessCode) ? first.indexOf(businessCode) : first.length
}

/** Adds the world to a link, since a browser may keep the world's cookie from a page in a frame. */
const inWorld = (link: string, world?: string) =>
  world && link.startsWith('http') ? `${link}?world=${encodeURIComponent(world)}` : link

/** The businesses with a list of orders. A badge counts the orders that wait for their payment. */
export const orderTabsOf = (businesses: AppBusinessConfig[], passenger: Customer | null, world?: string) =>
  businesses
    .filter(({ historyLink }) => historyLink)
    .sort((one, other) => placeOf(one) - placeOf(other))
    .map((business) => ({
      ...business,
      historyLink: inWorld(business.historyLink, world),
      ...(passenger && countsOf(business.businessCode, passenger)),
    }))
