import type { Coupon } from '@/common/api/coupon'
import { accMul } from '@/common/util/number'
import { t } from '@/locale'

/** "滿100減10"; of a share of the price "滿100享8.5折", with the verb that the place has for it. */
export function couponText({ couponType, fullAmount, discountValue }: Coupon, verb: 'enjoy' | 'hit'): string {
  const from = `${t('life.detail.coupon.full')}${fullAmount ?? 0}`
  if (Number(couponType) === 1) return `${from}${t('life.detail.coupon.subtract')}${discountValue ?? ''}`
  // Without a verb threshold and rate would read as one number.
  return `${from}${t(`life.detail.coupon.${verb}`) || ' '}${accMul(discountValue, 10) || ''}${t('life.detail.coupon.discount')}`
}
