import type { Business } from '../business'
import { fixed } from './fixed'

export default { title: 'Coaches', fixed } satisfies Business
