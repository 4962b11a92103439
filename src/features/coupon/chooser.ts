import type { Id, Value } from '@/common/api/call'
import type { OrderCoupon, OrderCouponQuery } from '@/common/api/coupon'
import type { customerCouponListForOrder } from '@/common/api/mall'
import { navigateTo } from '@/shell/navigation'

export type CouponLists = { couponList: OrderCoupon[]; unavailableCoupon: OrderCoupon[] }

/** What an order hands to the chooser. `params` is its own coupon request, which a pull-down repeats. */
export type CouponOffer = CouponLists & {
  couponId?: Id
  params: OrderCouponQuery | Parameters<typeof customerCouponListForOrder>[0]
}

/** Without a coupon: an empty id, 0 and an empty total. */
export type CouponChoice = { userCouponId: Id; userCouponAmount: Value; orderTotalAmount: Value }

export function splitCoupons(rows: OrderCoupon[] | null | undefined): CouponLists {
  const all = rows ?? []
  return {
    couponList: all.filter(({ available }) => available),
    unavailableCoupon: all.filter(({ available }) => !available),
  }
}

/** Opens the chooser and resolves when it stands. Only its confirm button answers; the way back changes nothing. */
export async function openCouponChooser(offer: CouponOffer, onChoice: (choice: CouponChoice) => void): Promise<void> {
  const { channel } = await navigateTo('/pages/life/purchase/couponList')
  channel.on('selectCoupon', onChoice)
  channel.emit('couponList', offer)
}
