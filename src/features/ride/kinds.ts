import type { Value } from '@/common/api/call'

/** The kinds of taxi rides as the tabs number them, in `tabIndex` and as `appointment` in an address. */
export const TAB = { now: 0, booked: 1, airport: 2 } as const
/** The same kinds as a taxi order's `orderType` numbers them. */
export const KIND = { now: 1, booked: 2, airport: 3 } as const

export const TAXI_KINDS: number[] = Object.values(KIND)
/** Whether an `orderType` is a taxi's. Other businesses have higher numbers. */
export const isTaxi = (orderType?: Value) => TAXI_KINDS.includes(Number(orderType))
