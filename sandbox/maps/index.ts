/*
 * Joins key lending, both map services and the base map's tiles into one business.
 */
import type { Business } from '../business'
import { amapCalls } from './amap'
import { keyCalls } from './keys'
import { tencentCalls } from './tencent'
import { tileCalls } from './tiles'

export default { title: 'Map services', calls: [keyCalls, amapCalls, tencentCalls, tileCalls] } satisfies Business
