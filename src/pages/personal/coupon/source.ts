import { queryBenefitPackageInfoById } from '@/common/api/benefit'
import { customerCouponDetail } from '@/common/api/coupon'
import { isCode } from '@/common/text/codes'
import { dateFormat } from '@/common/time/date'
import { HANDED_OVER, type ShownCoupon } from '@/features/coupon/records'
import type { Query } from '@/shell/address'

type Source = () => Promise<ShownCoupon | null>

const dottedTime = (time?: string) => (time ? dateFormat(time, 'yyyy.MM.DD HH:mm:ss') : '')

async function heldCoupon(id: string, iconState?: string) {
  const { data } = await customerCouponDetail(id)
  if (!data) return null
  const validity = {
    validBeginTime: dottedTime(data.validBeginTime),
    changeValidEndTime: dottedTime(data.validEndTime),
  }
  return { ...data, ...validity, isTime: true, iconState }
}

async function definition(infoId: string, iconState?: string) {
  const { data } = await queryBenefitPackageInfoById(infoId)
  return data && { ...data, isTime: false, iconState, couponNumber: 0 }
}

async function withRules(coupon: ShownCoupon) {
  const { data } = await queryBenefitPackageInfoById(coupon.couponId!)
  return { ...coupon, ruleContent: data?.ruleContent }
}

/** The source of a detail page's coupon. Nothing if the record from the page before is gone after a reload. */
export function sourceOf({ id, infoId, iconState }: Query, handedOver: Partial<ShownCoupon>): Source | undefined {
  if (isCode(id, HANDED_OVER)) return handedOver.couponId ? () => withRules(handedOver as ShownCoupon) : undefined
  if (id) return () => heldCoupon(id, iconState)
  return infoId ? () => definition(infoId, iconState) : undefined
}

/** The code that a store scans. Only a coupon that the passenger holds and can still use has one. */
export function qrCodeOf(coupon: ShownCoupon, { id, type }: Query): string | undefined {
  const isUsable = Boolean(id) && !isCode(id, HANDED_OVER) && type !== 'gray'
  return isUsable && coupon.ticketNo && isCode(coupon.applicableScope, 5) ? coupon.ticketQrCode : undefined
}
