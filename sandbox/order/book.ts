import type { Context } from 'hono'
import { MINUTE, now, timeText } from '../clock'
import { type Customer, forPassenger } from '../passengers'
import { ok, refuse } from '../reply'
import { slice } from '../world'

/**
 * The kind of an order. Most are business types, as coupons and pay requests name them; buses and partners'
 * transactions have none.
 */
export type Kind =
  | 'CALL'
  | 'SALE'
  | 'EXPRESS'
  | 'ZORB'
  | 'BENEFIT'
  | 'TRAVEL_CHARTER'
  | 'CHARTER_SURCHARGE'
  | 'SHOP'
  | 'POINTS_MALL'
  | 'BUS'
  | 'PARTNER'

/** A coupon that was used, and the MOP that it took off. */
export type UsedCoupon = { id: number; off: number }

export type Payment = {
  number: string
  /** 1 ICBC, 2 Bank of China, 3 Tai Fung, 4 WeChat, 5 Alipay, 7 ICBC WeChat */
  payType: number
  /** MOP that the passenger paid, after both coupons. */
  amount: number
  orderCoupon?: UsedCoupon
  payCoupon?: UsedCoupon
  at: number
}

/** Times are moments of the world's clock. */
export type Order<Detail = unknown> = {
  id: number
  number: string
  kind: Kind
  customerId: number
  /** MOP, before the coupons that come with the payment. */
  amount: number
  createdAt: number
  /** The time at which it closes if it is still unpaid; null if it never does. */
  closesAt: number | null
  /** The bank has the money and hasn't reported it yet: the order neither closes nor can be paid again. */
  isBeingPaid?: boolean
  /** The coupons of the last pay request, which stay bound to the order. */
  chosen?: Pick<Payment, 'orderCoupon' | 'payCoupon'>
  closed?: { at: number; reason: 'timeout' | 'cancelled' }
  payment?: Payment
  /** The order is over and put away. Its id still opens it, but it is in no list and counts for nothing. */
  isArchived?: boolean
  /** The business's own record, which it changes in place. Plain data only: it is saved as JSON. */
  detail: Detail
}

type Rules<Detail> = {
  kind: Kind
  /** The first letter of its order numbers. */
  letter: string
  /** The minutes in which an order can be paid. Without them it can be paid for ever. */
  closeMinutes?: () => number
  /** The MOP to pay for an open order now, or null while it can't be paid. By default the order's amount. */
  due?: (order: Order<Detail>) => number | null
  /** The orders that one payment covers, this one among them. */
  paidTogether?: (order: Order<Detail>) => Order<Detail>[]
  onPaid?: (order: Order<Detail>) => void
  onClosed?: (order: Order<Detail>) => void
}

type NewOrder<Detail> = { amount: number; detail: Detail; createdAt?: number }

const book = slice('orders', () => ({ lastId: 90_000, lastPayment: 0, orders: [] as Order[] }))
const rulesByKind = new Map<Kind, Rules<unknown>>()
const rulesOf = ({ kind }: Order): Rules<unknown> => rulesByKind.get(kind)!

export const NO_SUCH_ORDER = '訂單不存在'

const newestFirst = () => book().orders.toSorted((one, other) => other.createdAt - one.createdAt || other.id - one.id)

/** The orders of all businesses and passengers, newest first, without the archive. */
export const allOrders = (): Order[] => newestFirst().filter(({ isArchived }) => !isArchived)

/** Finds an order. If a passenger is given, somebody else's order isn't found. */
export const findOrder = (id: unknown, passenger?: Customer): Order | undefined =>
  book().orders.find((order) => order.id === Number(id) && (!passenger || order.customerId === passenger.id))

/** Rounds an amount to the cent. */
export const toCents = (amount: number) => Math.round(amount * 100) / 100

export const sumOf = (amounts: number[]) => toCents(amounts.reduce((sum, amount) => sum + amount, 0))

/** An amount less some discounts. */
export const less = (amount: number, ...offs: (number | undefined)[]) =>
  toCents(offs.reduce<number>((rest, off = 0) => rest - off, amount))

/** The amount that was paid, or else the one to pay. */
export const paidAmount = ({ payment, amount }: Order) => payment?.amount ?? amount

export const isOpen = ({ payment, closed }: Order) => !payment && !closed

/** The MOP to pay now; null if the order is paid, closed or not yet payable. */
export function dueOf(order: Order): number | null {
  if (!isOpen(order)) return null
  const { due } = rulesOf(order)
  return due ? due(order) : order.amount
}

export const paidTogether = (order: Order): Order[] => rulesOf(order).paidTogether?.(order) ?? [order]

/** Closes an order. Gives false if it is paid, being paid or closed already. */
export function closeOrder(order: Order, reason: 'timeout' | 'cancelled' = 'cancelled', at = now()): boolean {
  if (!isOpen(order) || order.isBeingPaid) return false
  order.closed = { at, reason }
  rulesOf(order).onClosed?.(order)
  return true
}

export function closeOverdue() {
  for (const order of book().orders)
    if (order.closesAt !== null && order.closesAt <= now()) closeOrder(order, 'timeout', order.closesAt)
}

/**
 * Books a payment: without details the whole amount, now, by Bank of China. Gives false if the order is paid or closed
 * already.
 */
export function bookPayment(order: Order, details: Partial<Omit<Payment, 'number'>> = {}): boolean {
  if (!isOpen(order)) return false
  const number = `S${timeText(now(), 'YYYYMMDD')}${String(++book().lastPayment).padStart(6, '0')}`
  order.payment = { number, payType: 2, amount: dueOf(order) ?? order.amount, at: now(), ...details }
  order.isBeingPaid = false
  rulesOf(order).onPaid?.(order)
  return true
}

/**
 * A business's pages in the one book of orders.
 *
 *     const tickets = defineOrders<{ seats: number }>({ kind: 'EXPRESS', letter: 'E', closeMinutes: () => 12 })
 *     const order = tickets.place(passenger, { amount: 320, detail: { seats: 2 } })
 *     api.get('/prod-api/app/express/order/:id', tickets.answer((order) => ({ status: order.payment ? 10 : 0 })))
 */
export function defineOrders<Detail>(rules: Rules<Detail>) {
  const { kind, letter, closeMinutes } = rules
  rulesByKind.set(kind, rules as Rules<unknown>)

  /** All orders of this kind, newest first, with the archive. */
  const all = () => newestFirst().filter((order) => order.kind === kind) as Order<Detail>[]
  const of = (passenger: Customer) =>
    all().filter(({ customerId, isArchived }) => customerId === passenger.id && !isArchived)

  function find(id: unknown, passenger?: Customer) {
    const order = findOrder(id, passenger)
    return order?.kind === kind ? (order as Order<Detail>) : undefined
  }

  function place(passenger: Customer, { amount, detail, createdAt = now() }: NewOrder<Detail>): Order<Detail> {
    const id = ++book().lastId
    const number = `${letter}${timeText(createdAt, 'YYYYMMDD')}${id}`
    const closesAt = closeMinutes ? createdAt + closeMinutes() * MINUTE : null
    const order = { id, number, kind, customerId: passenger.id, amount, createdAt, closesAt, detail }
    book().orders.push(order)
    return order
  }

  /** Answers a call whose `:id` is an order of the passenger who asks. */
  const answer = (shown: (order: Order<Detail>, passenger: Customer, context: Context) => unknown) =>
    forPassenger((context, passenger) => {
      const order = find(context.req.param('id'), passenger)
      return order ? ok(context, shown(order, passenger, context)) : refuse(context, NO_SUCH_ORDER)
    })

  return { all, of, find, place, answer }
}
