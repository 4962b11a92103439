/*
 * Joins the mall's calls, buttons, lists and repeated step into one business. `satisfies` checks
 * the object against `Business` but keeps its own narrower type.
 */
import type { Business } from '../business'
import { addressButtons, addressCalls } from './addresses'
import { afterSaleCalls } from './afterSaleCalls'
import { closeUnreturned } from './afterSales'
import { afterSaleButtons, afterSaleList } from './afterSaleSteering'
import { cartCalls } from './cart'
import { deliveryCalls } from './delivery'
import { detailCalls } from './details'
import { listCalls } from './lists'
import { orderCalls } from './orderCalls'
import { receiveOverdue } from './orders'
import { orderButtons, orderList } from './orderSteering'
import { posterCalls } from './posters'
import { goodsList, shelfButtons } from './shelves'
import { confirmCart, submitCalls } from './submit'

export default {
  title: 'Mall',
  calls: [
    posterCalls,
    listCalls,
    detailCalls,
    cartCalls,
    addressCalls,
    deliveryCalls,
    submitCalls,
    orderCalls,
    afterSaleCalls,
  ],
  buttons: [...shelfButtons, ...orderButtons, ...afterSaleButtons, confirmCart, ...addressButtons],
  // Neither step is given a passenger or an order, so each has to find what is due by itself. A
  // new step without a call or button to start it belongs here.
  tick() {
    closeUnreturned()
    receiveOverdue()
  },
  lists: [goodsList, orderList, afterSaleList],
} satisfies Business
