import type { Id, Value } from '@/common/api/call'
import type { CouponTerms } from '@/common/api/coupon'

export const COUPON_DETAIL = '/pages/personal/coupon/detail'
export const MY_COUPONS = '/pages/personal/coupon/index'
/** My coupons, opened on the tab of those that came with a package. */
export const MY_PACKAGE_COUPONS = `${MY_COUPONS}?type=1`

/** The id that sends the detail page to the record in the store. */
export const HANDED_OVER = 1

/** A coupon with what the pages add to it. */
export type ShownCoupon = CouponTerms & {
  id?: Id
  /** Of a held coupon in the history: 3 expired, 4 used */
  iconState?: Value
  /** The detail page shows the validity. */
  isTime?: boolean
  /** The card on the detail page has its button and its count. */
  isBtn?: boolean
  /** The end of the validity as the detail page shows it. */
  changeValidEndTime?: string
}

/** Rules come with "\n" written as two characters. They are text, never markup. */
export const ruleLines = (rules?: string | null): string => (rules ?? '').replaceAll('\\n', '\n')
