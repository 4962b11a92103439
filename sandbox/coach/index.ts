import { pageUrl } from '../../src/shell/address'
import type { Business } from '../business'
import { stateButtons } from '../order/states'
import { fixed } from './fixed'
import { addWayBack, orderCalls, placeSampleTrip } from './orders'
import { stationCalls } from './stations'

const open = (orderId: number) => pageUrl('/pages/order/general/expressLine', { orderId })

const buttons = [
  ...stateButtons('coach', 'One way', placeSampleTrip, open, { riding: 11, completed: 30, refunded: 40 }),
  ...stateButtons('coach.return', 'Return', (passenger) => addWayBack(placeSampleTrip(passenger)), open),
]

export default { title: 'Coaches', calls: [orderCalls, stationCalls], fixed, buttons } satisfies Business
