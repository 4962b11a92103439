/*
 * Registers the hire and surcharge calls under one title.
 */
import type { Business } from '../business'
import { orderCalls } from './orders'

export default { title: 'Chartered cars', calls: orderCalls } satisfies Business
