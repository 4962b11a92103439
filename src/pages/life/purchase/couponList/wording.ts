import type { OrderCoupon } from '@/common/api/coupon'
import { BUSINESS_TYPE } from '@/common/const/life'
import { isCode } from '@/common/text/codes'
import { getArrayText } from '@/common/text/text'
import { t } from '@/locale'

const SOME_GOODS = '僅限指定商品可用，具體可用商品可查看優惠券說明'
const SOME_MERCHANTS = '僅限指定商家可用，具體可用商家可查看優惠券說明'

export function thresholdText({ fullAmount, couponType, discountCapFlag, discountCap }: OrderCoupon): string {
  const isCapped = isCode(discountCapFlag, 1) && isCode(couponType, 2) && discountCap
  return `滿MOP${fullAmount || 0}可用${isCapped ? `，最高优惠MOP${discountCap}` : ''}`
}

function scopeReason({ applicableValue, applicableScope }: OrderCoupon): string {
  if (!applicableValue) return isCode(applicableScope, 5) ? SOME_MERCHANTS : SOME_GOODS
  const names = applicableValue.split(',').map((code) => t(getArrayText(BUSINESS_TYPE, code)))
  return `僅限${names.join('，')}業務可用`
}

/** The reason why a coupon doesn't fit the order. `missing` is the amount that the order lacks. */
export function getReason(coupon: OrderCoupon): { text: string; missing?: string } {
  switch (Number(coupon.unavailableReason)) {
    case 1:
      return { text: '距使用門檻還差', missing: ` MOP${coupon.thresholdDifference ?? ''}` }
    case 2:
      return { text: scopeReason(coupon) }
    case 3:
      return { text: SOME_GOODS }
    case 4:
      return { text: SOME_MERCHANTS }
    default:
      return { text: '未知' }
  }
}
