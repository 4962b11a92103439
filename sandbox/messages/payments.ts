import { DAY, now } from '../clock'
import { coachOrders } from '../coach/orders'
import { type Order, allOrders } from '../order/book'
import type { Customer } from '../passengers'
import { rides } from '../ride/rides'
import { slice } from '../world'
import { ORDERS, type Told, notify, paragraphs } from './notices'
import { namesOfRide } from './rideNotices'

/** The orders whose payment was announced. */
const told = slice<number[]>('toldPayments', () => [])

/** The fields by which a notice opens an order. Nothing for an order that no notice can open. */
function namesOf({ id, kind }: Order): Pick<Told, 'orderType' | 'dataId'> | undefined {
  const ride = rides.find(id)
  if (ride) return ride.detail.isHistory ? undefined : namesOfRide(ride)
  if (kind === 'EXPRESS') return { orderType: coachOrders.find(id)!.detail.orderType, dataId: id }
  if (kind === 'SALE') return { orderType: 8 }
  return kind === 'SHOP' ? { orderType: 9 } : undefined
}

/** Announces a payment. If it was made on an earlier day, the notice counts as read. */
export function tellOfPayment(order: Order) {
  const { id, number, customerId, payment } = order
  if (!payment || told().includes(id)) return
  told().push(id)
  const names = namesOf(order)
  if (!names) return
  const content = paragraphs(`已收到您的付款 MOP ${payment.amount.toFixed(2)}，多謝惠顧。`)
  const notice = { type: ORDERS, title: '支付成功', content, orderId: id, orderNo: number, ...names }
  notify(customerId, notice, { at: payment.at, isRead: now() - payment.at > DAY })
}

export function tellOfPayments(passenger: Customer) {
  for (const order of allOrders()) if (order.customerId === passenger.id) tellOfPayment(order)
}
