import type { Business } from '../business'
import { closeOverdue } from './book'

export default { title: 'Orders', tick: closeOverdue } satisfies Business
