import type { Business } from '../business'
import { fixed } from './fixed'
import { driverWrites, unreadCalls } from './unread'

export default { title: 'Messages', calls: unreadCalls, fixed, buttons: [driverWrites] } satisfies Business
