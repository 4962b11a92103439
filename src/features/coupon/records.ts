import type { Id, Value } from '@/common/api/call'
import type { CouponTerms } from '@/common/api/coupon'

export const COUPON_DETAIL = '/pages/personal/coupon/detail'
export const MY_COUPONS = '/pages/personal/coupon/index'
/** The page of the passenger's coupons, on the tab with those from packages. */
export const MY_PACKAGE_COUPONS = `${MY_COUPONS}?type=1`

/** This id tells the detail page to take its record from the store. */
export const HANDED_OVER = 1

/** A coupon with the fields that the pages add. */
export type ShownCoupon = CouponTerms & {
  id?: Id
  /** For a held coupon in the history: 3 expired, 4 used */
  iconState?: Value
  /** The detail page shows the validity. */
  isTime?: boolean
  /** The card on the detail page has its button and its count. */
  isBtn?: boolean
  /** The end of the validity as the detail page shows it. */
  changeValidEndTime?: string
}

/**
 * The lines of a coupon's rules, in which line breaks are written as two characters. They are plain text, never markup.
 */
export const ruleLines = (rules?: string | null): string => (rules ?? '').replaceAll('\\n', '\n')
