import type { Business } from '../business'
import { cartCalls } from './cart'
import { detailCalls } from './details'
import { fixed } from './fixed'
import { orderCalls } from './orders'

export default { title: 'Mall', calls: [detailCalls, cartCalls, orderCalls], fixed } satisfies Business
