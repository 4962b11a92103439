import type { Business } from '../business'
import { dispatchCalls } from './dispatch'
import { fixed } from './fixed'
import { moveRides } from './life'
import { orderCalls } from './orders'
import { buttons, lists, switches } from './steering'

export default {
  title: 'Taxi rides',
  calls: [orderCalls, dispatchCalls],
  fixed,
  tick: moveRides,
  switches,
  buttons,
  lists,
} satisfies Business
