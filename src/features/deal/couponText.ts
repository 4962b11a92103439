import type { Coupon } from '@/common/api/coupon'
import { accMul } from '@/common/text/number'
import { t } from '@/locale'

/**
 * "滿100減10", or "滿100享8.5折" for a share of the price. `verb` chooses the word before the share. A coupon of a newer
 * type is only named.
 */
export function couponText(
  { couponName, couponType, fullAmount, discountValue }: Coupon,
  verb: 'enjoy' | 'hit',
): string {
  if (![1, 2].includes(Number(couponType))) return couponName
  const from = `${t('life.detail.coupon.full')}${fullAmount ?? 0}`
  if (Number(couponType) === 1) return `${from}${t('life.detail.coupon.subtract')}${discountValue ?? ''}`
  // Without a word between them, threshold and share would read as one number.
  return `${from}${t(`life.detail.coupon.${verb}`) || ' '}${accMul(discountValue, 10) || ''}${t('life.detail.coupon.discount')}`
}
