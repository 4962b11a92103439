import type { SaleGoodsExtent } from '@/common/api/purchase'
import { isOn } from '@/common/text/codes'
import { addDate } from '@/common/time/date'
import { t } from '@/locale'
import { isBookedLater, isDated } from './booking'
import { firstDayOf, isOver } from './days'

export function bookingText(extent: SaleGoodsExtent, saleBeginTime?: string): string {
  const { advanceDay = '' } = extent
  if (isDated(extent) && isOver({ extent, saleBeginTime })) return ''
  const earliestDay = addDate(firstDayOf({ extent, saleBeginTime }) || 0, 'MM-DD')
  const earliest = t('life.detail.earliestDay', { earliestDay })
  if (isBookedLater(extent)) return `${t('life.detail.advanceDay', { advanceDay })}， ${earliest}`
  return isDated(extent) ? earliest : ''
}

export function confirmationText({ isNeedSure, sureHour = '', sureBeginTime = '', sureEndTime = '' }: SaleGoodsExtent) {
  return isOn(isNeedSure) ? t('life.detail.sureHour', { sureHour, sureBeginTime, sureEndTime }) : ''
}

/** The rules for a refund while the voucher is valid, and after it has expired. */
export function refundText(extent: SaleGoodsExtent): string {
  const { noUseRefund, refundTimeLimitFlag, refundTimeLimit = '', isApplyRefund, isAutoRefund } = extent
  const refunded = isOn(isAutoRefund) ? t('life.detail.passRefund') : t('life.detail.autoRefund')
  if (!isOn(noUseRefund)) return isOn(isApplyRefund) ? refunded : t('life.detail.noRefund')
  const unused = isOn(refundTimeLimitFlag)
    ? t('life.detail.beforeRefund', { refundTimeLimit })
    : t('life.detail.noUseRefund')
  return `${unused} · ${isOn(isApplyRefund) ? refunded : t('life.detail.passNoRefund')}`
}

export function validityText(extent: SaleGoodsExtent): string {
  const { validPeriod, validPeriodValues = '', validPeriodBeginTime = '', validPeriodEndTime = '' } = extent
  const name = ['longTerm', 'intraday', 'validPeriodValues', 'validPeriodBetween', 'selectDay'][
    Number(validPeriod ?? NaN)
  ]
  const values = { validPeriodValues, validPeriodBeginTime, validPeriodEndTime }
  return name ? t(`life.detail.validPeriodOption.${name}`, values) : ''
}
