import { computed, ref, shallowRef } from 'vue'
import { getCouponList, getPayCoupon } from '@/common/api/coupon'
import { useSending } from '@/common/use/useSending'
import { throwFault } from '@/common/util/fault'
import { type CouponChoice, openCouponChooser, splitCoupons } from '@/features/coupon/chooser'
import type { RideInfo } from '@/features/ride/states'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { type ChosenCoupon, couponInfoOf, payAmount } from './fare'

/** The coupons of an unpaid ride, what is left to pay with the chosen one, and the way to the cashier. */
export function useFare(info: () => RideInfo) {
  const { orderId, orderNo } = info()
  const params = { autoReceiveFlag: 1, businessType: 'CALL', orderId, orderNo } as const
  const lists = shallowRef(splitCoupons([]))
  const selectCoupon = shallowRef<ChosenCoupon>()
  /** A coupon of some payment channel waits at the cashier. */
  const isShowPayTip = ref(false)

  getCouponList(params).then(({ data }) => {
    lists.value = splitCoupons(data)
    const [best] = lists.value.couponList
    // The passenger may have been quicker, by a pull-down in the chooser.
    selectCoupon.value ??= best && { ...best, amount: Number(best.discountAmount) || 0 }
  }, throwFault)

  getPayCoupon({ businessType: 'CALL', orderId }).then(({ data }) => {
    isShowPayTip.value = data?.some(({ available }) => available) ?? false
  }, throwFault)

  function take({ userCouponId: id, userCouponAmount: amount }: CouponChoice) {
    selectCoupon.value = id === '' ? undefined : { id, amount }
  }

  const { send: goCouponPage } = useSending(() =>
    openCouponChooser({ ...lists.value, couponId: selectCoupon.value?.id, params }, take),
  )

  const { send: pay } = useSending(() => {
    const { id: detailId, orderAmount } = info()
    const couponInfo = JSON.stringify(couponInfoOf(orderAmount, selectCoupon.value))
    return navigateTo(pageUrl('/pages/order/paymentOrder', { orderType: 'CALL', orderId, detailId, couponInfo }))
  })

  return {
    usableCount: computed(() => lists.value.couponList.length),
    deduction: computed(() => Number(selectCoupon.value?.amount) || 0),
    payAmount: computed(() => payAmount(info().orderAmount, selectCoupon.value)),
    isShowPayTip,
    goCouponPage,
    pay,
  }
}
