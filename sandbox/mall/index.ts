import type { Business } from '../business'
import { fixed } from './fixed'

export default { title: 'Mall', fixed } satisfies Business
