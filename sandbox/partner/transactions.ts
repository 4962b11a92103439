/*
 * Keeps the orders that partners open and settles how their payments end. `openTransaction` places
 * the order and gives the address of the cashier, which names the transaction by its id. When the
 * passenger pays, `takeMoney` asks `endsUnpaid` before it takes anything, and the `result` switch
 * may close the order there instead.
 */
import type { ThirdPartyTransaction } from '../../src/common/api/partner'
import { pageUrl } from '../../src/shell/address'
import { defineSwitch } from '../business'
import { toldTime, timeText } from '../clock'
import { appConfig } from '../config/settings'
import { type Order, closeOrder, defineOrders } from '../order/book'
import type { Customer } from '../passengers'

/** Refunded, failed, closed. */
type Ending = 'R' | 'F' | 'C'
type Transaction = { appEname: string; ending?: Ending }

export const transactions = defineOrders<Transaction>({
  kind: 'PARTNER',
  letter: 'Q',
  closeMinutes: () => Number(appConfig().thirdOrderCloseTime),
})

/**
 * null means that the payment goes its normal way; a letter is stored on the transaction as its
 * ending.
 */
export const result = defineSwitch<Ending | null>('partner.result', 'A partner’s payment ends', {
  paid: null,
  refunded: 'R',
  failed: 'F',
  closed: 'C',
})

export const deadline = defineSwitch('partner.deadline', 'A transaction’s deadline is', {
  told: true,
  'left to the app': false,
})

/** True when the switch lets this payment end unpaid, and it has. */
export function endsUnpaid({ id }: Order): boolean {
  // Any order may be passed in. One that isn't a partner's is not found here and goes on to be
  // paid.
  const [transaction, ending] = [transactions.find(id), result.value()]
  if (!transaction || !ending) return false
  // The ending is kept on the order, so a later change of the switch doesn't alter how this
  // transaction is shown.
  transaction.detail.ending = ending
  return closeOrder(transaction)
}

export function shownTransaction(order: Order<Transaction>): ThirdPartyTransaction {
  const { id, number, amount, createdAt, closesAt, payment, closed, detail } = order
  // The amount goes out in cents: 52.5 becomes 5250, and rounding turns 19.99 × 100, which falls
  // just below 1999, into 1999. A payment gives S, a closed order its stored ending or else C, and
  // anything else P. The deadline is left out if the order has none or the switch withholds it.
  return {
    orderNo: number,
    thirdOrderNo: `${detail.appEname}-${id}`,
    txnAmount: Math.round(amount * 100),
    txnResult: payment ? 'S' : closed ? (detail.ending ?? 'C') : 'P',
    payTimeOut: closesAt && deadline.value() ? toldTime(closesAt) : undefined,
    createTime: timeText(createdAt),
  }
}

/** What a partner's own server does before its page asks for the payment; gives the cashier's address. */
export function openTransaction(passenger: Customer, appEname: string, amount: number): string {
  const order = transactions.place(passenger, { amount, detail: { appEname } })
  // A taxi's fare stays owed.
  if (appEname === 'KESTO') order.closesAt = null
  return pageUrl('/pages/outside/paymentOrder', { transactionId: order.id, appEname, orderType: 'THIRD' })
}
