import type { Coupon } from '@/common/api/coupon'
import { accMul } from '@/common/util/number'
import { locale, t } from '@/locale'

/** Codes arrive as numbers or as their texts. */
export const isCode = (value: unknown, code: number): boolean => value !== '' && Number(value ?? NaN) === code

const split = (codes?: string): string[] => (codes ? codes.split(',') : [])

/** 0.85 of the price is "8.5" to Chinese readers. */
export const discountOf = ({ discountValue }: Coupon): number => accMul(discountValue, 10)

/** The charter stands for its own kinds where they are named. */
function businesses(codes?: string, subCodes?: string): string[] {
  if (!subCodes) return split(codes)
  return [...split(codes).filter((code) => code !== 'TRAVEL_CHARTER'), ...split(subCodes)]
}

function limitText(codes: string[]): string {
  if (codes.length === 0) return ''
  const names = codes.map((code) => t(`mine.coupon.item.${code}`)).join('、')
  return [t('mine.coupon.item.limit'), names, t('mine.coupon.item.business')].join(locale.value === 'en' ? ' ' : '')
}

/** A payment coupon's limits read like the scopes of other coupons. */
const SCOPE_OF_LIMIT = [1, 2, 3, 5]
const SCOPE_TEXTS: Record<number, string> = { 1: 'scopePlatform', 3: 'scopeGoods', 5: 'scopeBusiness' }

/** Where the coupon may be used, in words. */
export function scopeText(coupon: Coupon): string {
  const isPayment = isCode(coupon.applicableScope, 4)
  const scope = isPayment ? SCOPE_OF_LIMIT[Number(coupon.limitFlag ?? 0)] : Number(coupon.applicableScope)
  if (scope === 2) {
    return limitText(
      isPayment
        ? businesses(coupon.limitBusiness, coupon.limitSubBusiness)
        : businesses(coupon.applicableValue, coupon.subApplicableValue),
    )
  }
  const text = SCOPE_TEXTS[scope ?? 0]
  return text ? t(`mine.coupon.item.${text}`) : ''
}

export type UseTarget = { business: string; sub?: string } | 'deals' | 'home'

/** Where "go to use" leads. Just won, a payment coupon for several businesses leads to the first of them. */
export function whereToUse(coupon: Coupon, isJustWon = false): UseTarget {
  const [business, ...others] = split(coupon.applicableValue)
  if (isCode(coupon.applicableScope, 2) && business && others.length === 0)
    return { business, sub: coupon.subApplicableValue }
  if (isCode(coupon.applicableScope, 3)) return 'deals'
  if (!isCode(coupon.applicableScope, 4) || !isCode(coupon.limitFlag, 1)) return 'home'
  const limits = coupon.limitBusiness ?? ''
  return { business: isJustWon ? (split(limits)[0] ?? '') : limits, sub: coupon.limitSubBusiness }
}
