import type { Business } from '../business'
import { fixed } from './fixed'
import { orderCalls } from './orders'

export default { title: 'Coaches', calls: orderCalls, fixed } satisfies Business
