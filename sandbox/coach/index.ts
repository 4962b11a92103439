/*
 * Gathers the coach business for the sandbox: its routes, switches, sample buttons and order list.
 * The page address is made here and handed to the buttons and the list.
 */
import { pageUrl } from '../../src/shell/address'
import type { Business } from '../business'
import { stateButtons } from '../order/states'
import { bookingCalls } from './booking'
import { guideCalls } from './guide'
import { addWayBack, orderCalls, orderList, placeSampleTrip } from './orders'
import { stationCalls } from './stations'
import { stopSwitch } from './stop'
import { offerSwitch, reductionSwitch, tripCalls } from './trips'

const open = (orderId: number) => pageUrl('/pages/order/general/expressLine', { orderId })

/**
 * The numbers are values of `later` in Trip. A return starts as the one-way sample, which
 * addWayBack then changes.
 */
const buttons = [
  ...stateButtons('coach', 'One way', placeSampleTrip, open, { riding: 11, completed: 30, refunded: 40 }),
  ...stateButtons('coach.return', 'Return', (passenger) => addWayBack(placeSampleTrip(passenger)), open),
]

export default {
  title: 'Coaches',
  calls: [stationCalls, tripCalls, bookingCalls, orderCalls, guideCalls],
  switches: [stopSwitch, offerSwitch, reductionSwitch],
  buttons,
  lists: [orderList(open)],
} satisfies Business
