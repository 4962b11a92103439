import type { Business } from '../business'
import { addressButtons, addressCalls } from './addresses'
import { cartCalls } from './cart'
import { deliveryCalls } from './delivery'
import { detailCalls } from './details'
import { fixed } from './fixed'
import { orderCalls } from './orders'

export default {
  title: 'Mall',
  calls: [detailCalls, cartCalls, addressCalls, deliveryCalls, orderCalls],
  buttons: [...addressButtons],
  fixed,
} satisfies Business
