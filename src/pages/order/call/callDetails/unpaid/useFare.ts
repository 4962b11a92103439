import { computed, ref, shallowRef, watch } from 'vue'
import { getCouponList, getPayCoupon } from '@/common/api/coupon'
import { inTime } from '@/common/use/inTime'
import { useIndicator } from '@/common/use/useIndicator'
import { useKeptInAddress } from '@/common/use/useKeptInAddress'
import { useOnward } from '@/common/use/useOnward'
import { useOwed } from '@/common/use/useOwed'
import { useSending } from '@/common/use/useSending'
import { rethrowBug } from '@/common/util/rethrowBug'
import { type CouponChoice, type CouponLists, openCouponChooser, splitCoupons } from '@/features/coupon/chooser'
import { type ChosenCoupon, couponInfoOf, payAmount } from '@/features/payment/fare'
import type { RideInfo } from '@/features/ride/states'
import { usePage } from '@/shell/lifecycle'
import { pageUrl } from '@/shell/navigation'

/** The coupons of an unpaid ride, the amount to pay with the chosen one, and the way to the cashier. */
export function useFare(info: () => RideInfo) {
  const page = usePage()
  const { orderId, orderNo } = info()
  const [onward, withIndicator] = [useOnward(), useIndicator()]
  const params = { autoReceiveFlag: 1, businessType: 'CALL', orderId, orderNo } as const
  /** Undefined until the coupons have loaded. */
  const lists = shallowRef<CouponLists>()
  const selectCoupon = shallowRef<ChosenCoupon>()
  /** The coupon that the passenger has chosen, or "" for none. A reload keeps it, but a link can't choose. */
  const chosenId = ref(page.isFromOutside ? undefined : page.query.couponId)
  useKeptInAddress(() => ({ couponId: chosenId.value }))
  /** At the cashier there is a coupon for some ways to pay. */
  const isShowPayTip = ref(false)

  async function askCoupons() {
    const { data } = await getCouponList(params)
    // Several requests may be out. The first answer counts.
    if (lists.value) return
    lists.value = splitCoupons(data)
    const { couponList } = lists.value
    const chosen = couponList.find(({ id }) => String(id) === chosenId.value)
    const coupon = chosenId.value === '' ? undefined : (chosen ?? couponList[0])
    selectCoupon.value = coupon && { ...coupon, amount: Number(coupon.discountAmount) || 0 }
  }

  async function askPayCoupon() {
    const { data } = await getPayCoupon({ businessType: 'CALL', orderId })
    isShowPayTip.value = data?.some(({ available }) => available) ?? false
  }
  useOwed([askCoupons, askPayCoupon])

  /** Loads the coupons again if they are still missing, but doesn't wait for them long. */
  async function awaitCoupons(isQuiet: boolean) {
    if (lists.value) return
    const known = new Promise<unknown>((resolve) => watch(lists, resolve, { once: true }))
    await withIndicator(() => Promise.race([known, inTime(askCoupons, { isQuiet })])).catch(rethrowBug)
  }

  function take({ userCouponId: id, userCouponAmount: amount }: CouponChoice) {
    chosenId.value = String(id)
    selectCoupon.value = id === '' ? undefined : { id, amount }
  }

  const { send: goCouponPage } = useSending(async () => {
    await awaitCoupons(false)
    if (lists.value) await openCouponChooser({ ...lists.value, couponId: selectCoupon.value?.id, params }, take)
  })

  const { send: pay } = useSending(async () => {
    await awaitCoupons(true)
    const { id: detailId, orderAmount } = info()
    const couponInfo = JSON.stringify(couponInfoOf(orderAmount, selectCoupon.value))
    await onward.navigateTo(pageUrl('/pages/order/paymentOrder', { orderType: 'CALL', orderId, detailId, couponInfo }))
  })

  return {
    /** Undefined until the coupons have loaded. */
    usableCount: computed(() => lists.value?.couponList.length),
    deduction: computed(() => Number(selectCoupon.value?.amount) || 0),
    payAmount: computed(() => payAmount(info().orderAmount, selectCoupon.value)),
    isShowPayTip,
    goCouponPage,
    pay,
  }
}
