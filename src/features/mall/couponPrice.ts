import type { Value } from '@/common/api/call'
import type { Coupon } from '@/common/api/coupon'
import { isCode, isOn } from '@/common/text/codes'
import { accMul, accSub } from '@/common/text/number'
import { amountText } from './price'

type Terms = Pick<
  Coupon,
  'couponType' | 'discountValue' | 'discountCapFlag' | 'discountCap' | 'fullAmount' | 'receivedValidEndTime'
>

const [AMOUNT, RATE] = [1, 2]

const reaches = (amount: Value, coupon: Terms) => Number(amount) >= Number(coupon.fullAmount ?? 0)

/** The best coupon, which the back end lists first, if the goods cost enough for it. */
export const bestCouponOf = <Row extends Terms>([first]: Row[], amount: Value) =>
  first && reaches(amount, first) ? first : undefined

function afterRate(price: Value, { discountValue, discountCapFlag, discountCap }: Terms): number {
  const after = accMul(price, discountValue)
  return isOn(discountCapFlag) && Number(discountCap) ? Math.max(after, accSub(price, discountCap!)) : after
}

/** The price after a coupon. It is never below 0.10. */
export const reducedText = (amount: number) => amountText(Math.max(amount, 0.1))

/**
 * The price of one piece with the coupon. Nothing if there is no coupon, if the price is too low for it, or if it is of
 * a type that this release can't reckon with.
 */
export function couponAfterAmount(price: Value, coupon?: Terms): string | undefined {
  if (!coupon || !reaches(price, coupon)) return undefined
  const isRate = isCode(coupon.couponType, RATE)
  if (!isRate && !isCode(coupon.couponType || AMOUNT, AMOUNT)) return undefined
  if (!Number(coupon.discountValue) || !Number(price)) return amountText(price)
  return reducedText(isRate ? afterRate(price, coupon) : accSub(price, coupon.discountValue))
}

export const isUnclaimed = (coupon: Terms) => !coupon.receivedValidEndTime

/** Whether an order of this amount will claim a coupon on the way. */
export const willClaim = (coupons: Terms[], amount: Value) =>
  coupons.some((coupon) => isUnclaimed(coupon) && reaches(amount, coupon))
