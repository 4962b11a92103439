import type { Button } from '../business'
import { MINUTE } from '../clock'
import type { Customer } from '../passengers'
import { bodyOf } from '../reply'
import { type Order, bookPayment, closeOrder } from './book'

type Staged = { later?: unknown }
/** The state of a sample order. States after the payment have names of their own. */
export type State<Detail extends Staged> = 'unpaid' | 'paid' | 'closed' | NonNullable<Detail['later']>

export function bringInto<Detail extends Staged>(order: Order<Detail>, state: State<Detail>) {
  if (state === 'closed') closeOrder(order, 'timeout', order.createdAt + 12 * MINUTE)
  else if (state !== 'unpaid') bookPayment(order, { at: order.createdAt + MINUTE })
  if (order.payment && state !== 'paid') order.detail.later = state
}

/** A button for each state, which places an order and opens it. A test may send the order's `age` in milliseconds along. */
export function stateButtons<Detail extends Staged>(
  name: string,
  title: string,
  place: (passenger: Customer) => Order<Detail>,
  open: (id: number) => string,
  later: Record<string, NonNullable<Detail['later']>> = {},
): Button[] {
  const states: Record<string, State<Detail>> = { unpaid: 'unpaid', paid: 'paid', ...later, closed: 'closed' }
  return Object.entries(states).map(([label, state]) => ({
    name: `${name}.${label}`,
    title: `${title}: ${label}`,
    async press(passenger, context) {
      const { age = state === 'unpaid' ? 0 : 20 * MINUTE } = await bodyOf<{ age: number }>(context)
      const order = place(passenger)
      order.createdAt -= age
      if (order.closesAt !== null) order.closesAt -= age
      bringInto(order, state)
      return open(order.id)
    },
  }))
}
