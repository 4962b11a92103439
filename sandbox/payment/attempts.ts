import { randomBytes } from 'node:crypto'
import { defineSwitch } from '../business'
import { SECOND, now } from '../clock'
import { spend } from '../coupons/coupons'
import { type Order, type Payment, bookPayment, dueOf, findOrder, isOpen, less, paidTogether } from '../order/book'
import { endsUnpaid } from '../partner/transactions'
import { slice } from '../world'

/** An answered pay request. The bank knows it by its `id`. */
export type Attempt = Pick<Payment, 'payType' | 'amount' | 'orderCoupon' | 'payCoupon'> & {
  id: string
  orderId: number
  /** taken: the bank has the money and reports it at `bookAt`. lost: the bank never reports it. */
  state: 'begun' | 'taken' | 'booked' | 'lost'
  bookAt?: number
}

export const attempts = slice<Attempt[]>('paymentAttempts', () => [])

export const booking = defineSwitch<number | null>('payment.booking', 'Payments are booked', {
  'at once': 0,
  'after 20 s': 20 * SECOND,
  never: null,
})

export const attemptOf = (id: unknown) => attempts().find((attempt) => attempt.id === id)

/** The signature that the bank's app checks before it takes the money. */
export const signatureOf = (id: string) => `signed-${id}`

/** The reason why an order can't be paid now. */
export function obstacleOf(order: Order): string | undefined {
  if (order.payment) return '訂單已支付，請勿重複支付'
  if (order.isBeingPaid) return '支付結果確認中，請勿重複支付'
  if (order.closed) return '訂單已關閉'
  return dueOf(order) === null ? '訂單暫時無需支付' : undefined
}

export function begin(order: Order, fields: Omit<Attempt, 'id' | 'orderId' | 'state'>): Attempt {
  const attempt: Attempt = { ...fields, id: randomBytes(8).toString('hex'), orderId: order.id, state: 'begun' }
  attempts().push(attempt)
  for (const one of paidTogether(order)) one.chosen = { orderCoupon: fields.orderCoupon, payCoupon: fields.payCoupon }
  return attempt
}

/**
 * Books a payment. Orders that are paid together share it: each gets the amount that is due, and the last one the rest.
 */
function book(attempt: Attempt) {
  const { payType, orderCoupon, payCoupon, bookAt: at } = attempt
  let rest = attempt.amount
  for (const order of paidTogether(findOrder(attempt.orderId)!).filter(isOpen)) {
    const amount = Math.min(rest, dueOf(order) ?? order.amount)
    rest = less(rest, amount)
    bookPayment(order, { payType, amount, orderCoupon, payCoupon, at })
  }
  for (const coupon of [orderCoupon, payCoupon]) if (coupon) spend(coupon.id)
  attempt.state = 'booked'
}

export function bookDue() {
  for (const attempt of attempts()) if (attempt.state === 'taken' && attempt.bookAt! <= now()) book(attempt)
}

/** The passenger pays at the bank. Gives the reason if the bank takes no money. */
export function takeMoney(attempt: Attempt): string | undefined {
  const order = findOrder(attempt.orderId)!
  const obstacle = obstacleOf(order) ?? (attempt.state === 'begun' ? undefined : '此支付已完成')
  if (obstacle) return obstacle
  if (endsUnpaid(order)) return
  const delay = booking.value()
  if (delay === null) return void (attempt.state = 'lost')
  Object.assign(attempt, { state: 'taken', bookAt: now() + delay })
  for (const one of paidTogether(order).filter(isOpen)) one.isBeingPaid = true
  bookDue()
}
