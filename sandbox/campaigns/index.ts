import type { Business } from '../business'
import { fixed } from './fixed'
import { orderCalls } from './orders'

export default { title: 'Campaigns', calls: orderCalls, fixed } satisfies Business
