import { ref, shallowRef, watch } from 'vue'
import { type Coupon, getCouponListForOrder } from '@/common/api/coupon'
import { useSending } from '@/common/sending/useSending'
import { usePage } from '@/shell/lifecycle'
import { useStore } from '@/store'

/** Shows the coupons that a payment has just brought, unless the page was opened from a list of orders. */
export function useWonCoupons(businessType: 'CALL' | 'SALE' | 'SHOP') {
  const [store, page] = [useStore(), usePage()]
  const couponList = shallowRef<Coupon[]>([])
  const couponShow = ref(false)

  const { send: announce } = useSending(async () => {
    couponList.value = (await getCouponListForOrder({ businessType })).data ?? []
    couponShow.value = couponList.value.length > 0
    store.updateCouponModel(false)
  })

  // The order may already be paid while the cashier on top hasn't reported it yet.
  watch(
    () => store.isShowCouponModel && page.visible.value && page.query.isShowCouponModel !== '1',
    (isDue) => void (isDue && announce()),
    { immediate: true },
  )

  return { couponList, couponShow }
}
