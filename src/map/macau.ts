import type { Point } from './types'

/** The place that a map shows until it knows a better one. */
export const MACAU: Point = { latitude: 22.185658, longitude: 113.558631 }
