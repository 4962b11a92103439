import type { Business } from '../business'
import { fixed } from './fixed'

export default { title: 'Messages', fixed } satisfies Business
