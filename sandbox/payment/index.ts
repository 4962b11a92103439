import type { Business } from '../business'
import { fixed } from './fixed'

export default { title: 'Payment', fixed } satisfies Business
