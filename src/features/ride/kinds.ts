import type { Value } from '@/common/api/call'

/** The kinds of taxi rides, as the tabs count them: `tabIndex`, and `appointment` in an address. */
export const TAB = { now: 0, booked: 1, airport: 2 } as const
/** The same, as a taxi order's `orderType` counts them. */
export const KIND = { now: 1, booked: 2, airport: 3 } as const

export const TAXI_KINDS: number[] = Object.values(KIND)
/** Other businesses count on from there. */
export const isTaxi = (orderType?: Value) => TAXI_KINDS.includes(Number(orderType))
