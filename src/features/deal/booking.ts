import type { SaleGoodsExtent } from '@/common/api/purchase'
import { isCode } from '@/common/text/codes'

/** The time at which a deal's day of use is chosen, as `isNeedBook` names it. */
export const BOOKED = { atPurchase: 1, later: 2, never: 3 } as const

type Booking = Pick<SaleGoodsExtent, 'isNeedBook'>

export const isDated = ({ isNeedBook }: Booking) => isCode(isNeedBook, BOOKED.atPurchase)
export const isBookedLater = ({ isNeedBook }: Booking) => isCode(isNeedBook, BOOKED.later)
