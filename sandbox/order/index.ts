import type { Business, Button } from '../business'
import { closeOverdue } from './book'
import { listCalls } from './lists'
import { placeHistory, placeOtherOrders, placeRides } from './samples'
import { badges } from './tabs'
import { webListCalls } from './webList'

const buttons: Button[] = [
  {
    name: 'order.samples',
    title: '25 taxi orders, and the other businesses’ orders in every state',
    press(passenger) {
      placeRides(passenger)
      placeOtherOrders(passenger)
      return '/pages/order/index'
    },
  },
  {
    name: 'order.history',
    title: '20 rides in the taxi history (makes the passenger type 2)',
    press(passenger) {
      placeHistory(passenger)
      return '/pages/order/history'
    },
  },
]

export default {
  title: 'Orders',
  place: 4,
  calls: [listCalls, webListCalls],
  tick: closeOverdue,
  switches: [badges],
  buttons,
} satisfies Business
