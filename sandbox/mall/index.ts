import type { Business } from '../business'
import { addressButtons, addressCalls } from './addresses'
import { cartCalls } from './cart'
import { deliveryCalls } from './delivery'
import { detailCalls } from './details'
import { fixed } from './fixed'
import { listCalls } from './lists'
import { orderCalls } from './orderCalls'
import { receiveOverdue } from './orders'
import { orderButtons, orderList } from './orderSteering'
import { confirmCart, submitCalls } from './submit'

export default {
  title: 'Mall',
  calls: [listCalls, detailCalls, cartCalls, addressCalls, deliveryCalls, submitCalls, orderCalls],
  buttons: [...orderButtons, confirmCart, ...addressButtons],
  fixed,
  tick: receiveOverdue,
  lists: [orderList],
} satisfies Business
