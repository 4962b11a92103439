/*
 * Joins the calls, switches, buttons and lists for rides into one business of the sandbox, with
 * moveRides as the tick that carries out due steps.
 */
import type { Business } from '../business'
import { afterwardsButtons, afterwardsCalls, afterwardsLists } from './afterwards'
import { dispatchCalls } from './dispatch'
import { moveRides } from './life'
import { orderCalls } from './orders'
import { buttons, lists, switches } from './steering'

export default {
  title: 'Taxi rides',
  place: 2,
  calls: [orderCalls, dispatchCalls, afterwardsCalls],
  tick: moveRides,
  switches,
  buttons: [...buttons, ...afterwardsButtons],
  lists: [...lists, ...afterwardsLists],
} satisfies Business
