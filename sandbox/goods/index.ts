/*
 * Joins the calls, the clock tick and the test buttons for orders of kind ZORB into one default
 * export, which the glob in sandbox/index.ts picks up.
 */
import { pageUrl } from '../../src/shell/address'
import type { Business } from '../business'
import { stateButtons } from '../order/states'
import { deliver, orderCalls, placeSampleGoods } from './orders'

const open = (orderId: number) => pageUrl('/pages/order/zorb/detail', { orderId })

export default {
  title: 'Customised goods',
  calls: orderCalls,
  tick: deliver,
  buttons: stateButtons('goods', 'An order', placeSampleGoods, open, {
    delivered: 'DELIVERED',
    received: 'RECEIVED',
    completed: 'COMPLETED',
  }),
} satisfies Business
