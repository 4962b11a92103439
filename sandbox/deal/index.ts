/*
 * Joins the deals' calls, clock tick, buttons, switches and order list into one object, whose
 * shape `satisfies` checks against `Business` without widening its type.
 */
import type { Business } from '../business'
import { browsing } from './browsing'
import { detailCalls } from './details'
import { orderCalls } from './orderCalls'
import { advancePurchases } from './orders'
import { orderButtons, orderList } from './orderSamples'
import { submitCalls } from './submit'

export default {
  title: 'Deals',
  calls: [...browsing.calls, detailCalls, orderCalls, submitCalls],
  tick: advancePurchases,
  buttons: orderButtons,
  switches: browsing.switches,
  lists: [orderList],
} satisfies Business
