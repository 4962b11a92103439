import type { CouponTerms } from '@/common/api/coupon'
import { COUPON_PAY_LIST1 } from '@/common/const/coupon'
import { isCode } from '@/common/text/codes'
import { accMul } from '@/common/text/number'
import { getArrayText } from '@/common/text/text'
import { isChinese, t } from '@/locale'

export const split = (codes?: string): string[] => (codes ? codes.split(',') : [])

/** Chinese readers call 0.85 of the price "8.5". Empty for a coupon without a factor. */
export const discountOf = ({ discountValue }: Pick<CouponTerms, 'discountValue'>): number | '' =>
  accMul(discountValue, 10) || ''

/** The businesses of a coupon. If the kinds of charter are named, they stand in place of the charter itself. */
function businesses(codes?: string, subCodes?: string): string[] {
  if (!subCodes) return split(codes)
  return [...split(codes).filter((code) => code !== 'TRAVEL_CHARTER'), ...split(subCodes)]
}

/** "限…使用" around some names. Only Chinese needs no blanks between the pieces. */
export const limitedTo = (names: string, ending: string): string =>
  names && [t('mine.coupon.item.limit'), names, ending].join(isChinese.value ? '' : ' ')

/** Empty for a coupon that names no amount. */
export const amountOf = ({ discountValue }: Pick<CouponTerms, 'discountValue'>) =>
  Number(discountValue) ? discountValue : ''

/** The scope with the same words as each limit of a payment coupon. */
const SCOPE_OF_LIMIT = [1, 2, 3, 5]
const SCOPE_TEXTS: Record<number, string> = { 1: 'scopePlatform', 3: 'scopeGoods', 5: 'scopeBusiness' }

export const isForPayment = (coupon: CouponTerms) => isCode(coupon.applicableScope, 4)
const scopeOf = (coupon: CouponTerms) =>
  isForPayment(coupon) ? SCOPE_OF_LIMIT[Number(coupon.limitFlag ?? 0)] : Number(coupon.applicableScope)

/** The name of a business. Empty for one that this release doesn't know. */
function nameOf(code: string): string {
  const key = `mine.coupon.item.${code}`
  return t(key) === key ? '' : t(key)
}

/** Names the businesses that the coupon is for, or says its scope in words. */
export function serviceText(coupon: CouponTerms): string {
  const scope = scopeOf(coupon)
  if (scope === 2) {
    const codes = isForPayment(coupon)
      ? businesses(coupon.limitBusiness, coupon.limitSubBusiness)
      : businesses(coupon.applicableValue, coupon.subApplicableValue)
    return codes.map(nameOf).filter(Boolean).join('、')
  }
  const text = SCOPE_TEXTS[scope ?? 0]
  return text ? t(`mine.coupon.item.${text}`) : ''
}

/** The place where the coupon can be used, in words. */
export const scopeText = (coupon: CouponTerms): string =>
  scopeOf(coupon) === 2 ? limitedTo(serviceText(coupon), t('mine.coupon.item.business')) : serviceText(coupon)

/** The short name of the one channel that a coupon is for; empty when it is for none or for several. */
export function channelBadge({ applicableScope, applicableValue }: CouponTerms): string {
  if (isCode(applicableScope, 1) || isCode(applicableScope, 2)) return ''
  return t(getArrayText(COUPON_PAY_LIST1, applicableValue))
}

/** "2025.03.07" of a server's time. */
export const dottedDate = (time?: string | null): string => time?.slice(0, 10).replaceAll('-', '.') ?? ''

export type UseTarget = { business: string; sub?: string } | 'deals' | 'home'

/**
 * The target of "go to use". For a payment coupon that was just won and is for several businesses, the first of them.
 */
export function whereToUse(coupon: CouponTerms, isJustWon = false): UseTarget {
  const [business, ...others] = split(coupon.applicableValue)
  if (isCode(coupon.applicableScope, 2) && business && others.length === 0)
    return { business, sub: coupon.subApplicableValue }
  if (isCode(coupon.applicableScope, 3)) return 'deals'
  if (!isCode(coupon.applicableScope, 4) || !isCode(coupon.limitFlag, 1)) return 'home'
  const limits = coupon.limitBusiness ?? ''
  return { business: isJustWon ? (split(limits)[0] ?? '') : limits, sub: coupon.limitSubBusiness }
}
