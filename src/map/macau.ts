import type { Point } from './types'

/** Where a map stands until it knows better. */
export const MACAU: Point = { latitude: 22.185658, longitude: 113.558631 }
