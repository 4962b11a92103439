import type { Business, List } from '../business'
import { findOrder } from '../order/book'
import { type Attempt, attempts, bookDue, booking } from './attempts'
import { bankCalls } from './bank'
import { hearBanks, telling } from './cards'
import { channelCalls, channelOf } from './channels'
import { couponCalls } from './coupons'
import { requestCalls } from './requests'
import { buttons } from './samples'
import { cardCalls, cardList, cardsButton } from './senseless'

function lineOf({ orderId, amount, payType, orderCoupon, payCoupon, state }: Attempt) {
  const { kind, number } = findOrder(orderId)!
  const parts = [
    `${kind} ${number}`,
    `MOP ${amount}`,
    channelOf(payType)!.onlineNameEn,
    orderCoupon && `order coupon -${orderCoupon.off}`,
    payCoupon && `payment coupon -${payCoupon.off}`,
    state,
  ]
  return { text: parts.filter(Boolean).join(' · ') }
}

const lists: List[] = [
  {
    name: 'payment.payments',
    title: 'Money that the banks took',
    lines: () =>
      attempts()
        .filter(({ state }) => state !== 'begun')
        .map(lineOf)
        .reverse(),
  },
  { name: 'payment.requests', title: 'Pay requests', lines: () => attempts().map(lineOf).reverse() },
]

export default {
  title: 'Payment',
  place: 3,
  calls: [channelCalls, couponCalls, requestCalls, bankCalls, cardCalls],
  tick() {
    bookDue()
    hearBanks()
  },
  switches: [booking, telling],
  buttons: [...buttons, cardsButton],
  lists: [...lists, cardList],
} satisfies Business
