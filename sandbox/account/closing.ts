import type { Calls } from '../business'
import { coachOrders, statusOf as tripStatus } from '../coach/orders'
import { dealOrders, statusOf as purchaseStatus } from '../deal/orders'
import { goodsOrders, shownGoods } from '../goods/orders'
import { mallOrders, statusOf as parcelStatus } from '../mall/orders'
import { allOrders, isOpen } from '../order/book'
import { type Customer, type PhoneNumber, forPassenger, forget, isSamePhone } from '../passengers'
import { cardsOf } from '../payment/cards'
import { bodyOf, ok, refuse } from '../reply'
import { checkPuzzle } from './signIn'
import { WRONG_CODE, takeCode } from './sms'

/** The states of orders that are paid but not finished: to be confirmed, used, sent, received or refunded. */
const UNDER_WAY = [9, 10, 20, 30, 40]

const hasRunningOrder = (passenger: Customer) =>
  allOrders().some((order) => order.customerId === passenger.id && isOpen(order)) ||
  coachOrders.of(passenger).some((order) => [10, 11].includes(tripStatus(order))) ||
  dealOrders.of(passenger).some((order) => UNDER_WAY.includes(purchaseStatus(order))) ||
  mallOrders.of(passenger).some((order) => UNDER_WAY.includes(parcelStatus(order))) ||
  goodsOrders.of(passenger).some((order) => ['PAID', 'DELIVERED'].includes(shownGoods(order).status))

export const closingCalls: Calls = (api) => {
  api.post(
    '/prod-api/app/customer/sendCloseAccountCaptcha',
    forPassenger(async (context, passenger) => {
      const number = (await bodyOf<PhoneNumber>(context)) as PhoneNumber
      return isSamePhone(number, passenger) ? checkPuzzle(context) : refuse(context, '手機號與帳號不符')
    }),
  )
  api.delete(
    '/prod-api/app/customer/closeAccount',
    forPassenger(async (context, passenger) => {
      // After one of these refusals the code can still be used.
      if (cardsOf(passenger.id).length > 0) return refuse(context, '請先解綁無感支付銀行卡')
      if (hasRunningOrder(passenger)) return refuse(context, '您有未完成的訂單，暫時無法註銷')
      const { code } = await bodyOf<{ code: string }>(context)
      if (!takeCode(passenger, code)) return refuse(context, WRONG_CODE)
      forget(passenger)
      return ok(context)
    }),
  )
}
