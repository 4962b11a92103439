import { COUPON_PAY_LIST } from '@/common/const/coupon'
import { isCode } from '@/common/text/codes'
import { getArrayText } from '@/common/text/text'
import { discountOf, isForPayment, limitedTo, scopeText, serviceText, split } from '@/components/coupon-item/coupon'
import { type ShownCoupon, ruleLines } from '@/features/coupon/records'
import { isChinese, t } from '@/locale'

const text = (name: string) => t(`mine.coupon.detailInfo.${name}`)
const joined = (parts: (string | false)[], mark: string) => parts.filter(Boolean).join(mark)

function conditionsOf(coupon: ShownCoupon): string {
  const { fullAmount, applicableValue } = coupon
  const threshold = Number(fullAmount) ? `${text('usedBefore')}${fullAmount}${text('usedAfter')}` : text('none')
  if (!isForPayment(coupon)) return threshold
  const channels = split(applicableValue).map((code) => t(getArrayText(COUPON_PAY_LIST, code)))
  return joined([scopeText(coupon), limitedTo(joined(channels, '、'), text('use')), threshold], '，')
}

function reductionOf(coupon: ShownCoupon): string {
  const { couponType, discountValue, discountCapFlag, discountCap } = coupon
  const hasValue = Number(discountValue) > 0
  const blank = isChinese.value ? '' : ' '
  return joined(
    [
      hasValue && isCode(couponType, 1) && `${text('immediatelyReduce')}MOP${discountValue}`,
      hasValue &&
        isCode(couponType, 2) &&
        `${text('instantSharing')}${blank}${discountOf(coupon)} ${t('mine.coupon.item.fold')}`,
      isCode(discountCapFlag, 1) && Boolean(discountCap) && `${text('maximumDeduction')}MOP${discountCap}`,
    ],
    '，',
  )
}

/** The rows that explain a coupon, each with a label and a text. */
export function describe(coupon: ShownCoupon): [label: string, text: string][] {
  const { ticketNo, isTime, validBeginTime, changeValidEndTime } = coupon
  const rows: ([string, string] | false)[] = [
    Boolean(ticketNo) && ['优惠券码', ticketNo!],
    [text('conditionsOfUse'), conditionsOf(coupon)],
    [text('availableService'), serviceText(coupon)],
    [text('discountAmount'), reductionOf(coupon)],
    Boolean(isTime) && [text('validity'), `${validBeginTime ?? ''}-\n${changeValidEndTime ?? ''}`],
    [text('ruleDescription'), ruleLines(coupon.ruleContent)],
  ]
  return rows.filter((row) => row !== false)
}
