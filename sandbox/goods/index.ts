import type { Business } from '../business'
import { done } from '../fixed'
import { orderCalls } from './orders'

export default {
  title: 'Customised goods',
  calls: orderCalls,
  fixed: {
    'GET /app/life/zorb/confirmReceipt/:id': done,
    'GET /app/life/zorb/cancelOrder/:id': done,
  },
} satisfies Business
