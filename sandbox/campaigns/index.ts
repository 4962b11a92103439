import type { Business } from '../business'
import { fixed } from './fixed'

export default { title: 'Campaigns', fixed } satisfies Business
