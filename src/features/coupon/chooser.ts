import type { Id, Value } from '@/common/api/call'
import type { OrderCoupon, OrderCouponQuery } from '@/common/api/coupon'
import type { customerCouponListForOrder } from '@/common/api/mall'
import { navigateTo } from '@/shell/navigation'

export type CouponLists = { couponList: OrderCoupon[]; unavailableCoupon: OrderCoupon[] }

/**
 * The data that an order hands to the coupon chooser. `params` is the order's own request for coupons, which a
 * pull-down repeats.
 */
export type CouponOffer = CouponLists & {
  couponId?: Id
  params: OrderCouponQuery | Parameters<typeof customerCouponListForOrder>[0]
}

/** The chosen coupon. If none is chosen, the id and the total are empty and the amount is 0. */
export type CouponChoice = { userCouponId: Id; userCouponAmount: Value; orderTotalAmount: Value }

export function splitCoupons(rows: OrderCoupon[] | null | undefined): CouponLists {
  const all = rows ?? []
  return {
    couponList: all.filter(({ available }) => available),
    unavailableCoupon: all.filter(({ available }) => !available),
  }
}

/**
 * Opens the coupon chooser and resolves when it stands. `onChoice` is called only by its confirm button, not when the
 * passenger goes back.
 */
export async function openCouponChooser(offer: CouponOffer, onChoice: (choice: CouponChoice) => void): Promise<void> {
  const { channel } = await navigateTo('/pages/life/purchase/couponList')
  channel.on('selectCoupon', onChoice)
  channel.emit('couponList', offer)
}
