import type { Business } from '../business'
import { done, list } from '../fixed'
import { orderCalls } from './orders'

export default {
  title: 'Customised goods',
  calls: orderCalls,
  fixed: {
    'GET /app/life/zorb/pageZorbOrder': list([]),
    'GET /app/life/zorb/confirmReceipt/:id': done,
    'GET /app/life/zorb/cancelOrder/:id': done,
  },
} satisfies Business
