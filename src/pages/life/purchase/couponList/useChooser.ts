import { shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import { type OrderCoupon, getCouponList } from '@/common/api/coupon'
import { customerCouponListForOrder } from '@/common/api/mall'
import { rethrowBug } from '@/common/rethrowBug'
import { useBack } from '@/common/sending/useBack'
import { useSending } from '@/common/sending/useSending'
import { type CouponChoice, type CouponLists, type CouponOffer, splitCoupons } from '@/features/coupon/chooser'
import { onPullDownRefresh, usePage } from '@/shell/lifecycle'

/** Repeats the order's request for coupons. The mall's one holds a nested list, which fits no query. */
const ask = (params: CouponOffer['params']) =>
  'businessParamList' in params ? customerCouponListForOrder(params) : getCouponList(params)

export function useChooser() {
  const page = usePage()
  const goBack = useBack()
  /** Undefined after a reload, or if a link has opened the page: only the order below has the coupons. */
  const lists = shallowRef<CouponLists>()
  const chosen = shallowRef<OrderCoupon>()
  let params: CouponOffer['params'] | undefined

  const usable = (id?: Id) => lists.value?.couponList.find((coupon) => String(coupon.id) === String(id))

  page.opener.on<CouponOffer>('couponList', ({ couponList, unavailableCoupon, couponId, params: request }) => {
    lists.value = { couponList, unavailableCoupon }
    chosen.value = usable(couponId)
    params = request
  })

  onPullDownRefresh(async () => {
    try {
      if (params) lists.value = splitCoupons((await ask(params)).data)
      if (!usable(chosen.value?.id)) chosen.value = undefined
    } catch (failure) {
      rethrowBug(failure)
    } finally {
      page.isRefreshing.value = false
    }
  })

  const isChosen = ({ id }: OrderCoupon) => String(id) === String(chosen.value?.id)
  const select = (coupon: OrderCoupon) => (chosen.value = isChosen(coupon) ? undefined : coupon)

  const { send: confirmCoupon } = useSending(() => {
    page.opener.emit('selectCoupon', {
      userCouponId: chosen.value?.id ?? '',
      userCouponAmount: chosen.value?.discountAmount ?? 0,
      orderTotalAmount: chosen.value?.orderTotalAmount ?? '',
    } satisfies CouponChoice)
    return goBack()
  })

  return { lists, chosen, isChosen, select, confirmCoupon }
}
