import type { Business } from '../business'
import { fixed } from './fixed'
import { orderCalls } from './orders'

export default { title: 'Mall', calls: orderCalls, fixed } satisfies Business
