import { computed, ref, shallowRef, watch } from 'vue'
import { getCouponList, getPayCoupon } from '@/common/api/coupon'
import { useKeptInAddress } from '@/common/keeping/useKeptInAddress'
import { inTime } from '@/common/loading/inTime'
import { useExtra } from '@/common/loading/useExtra'
import { reloadQuietly } from '@/common/reloadQuietly'
import { rethrowBug } from '@/common/rethrowBug'
import { useIndicator } from '@/common/sending/useIndicator'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { type CouponChoice, openCouponChooser, splitCoupons } from '@/features/coupon/chooser'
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
  async function askCoupons() {
    const fare = info().orderAmount
    return { ...splitCoupons((await getCouponList(params)).data), fare }
  }
  /** Undefined until the coupons have loaded. */
  const { record: lists } = useExtra(askCoupons)
  const selectCoupon = shallowRef<ChosenCoupon>()
  /** The coupon that the passenger has chosen, or "" for none. A reload keeps it, but a link can't choose. */
  const chosenId = ref(page.isFromOutside ? undefined : page.query.couponId)
  useKeptInAddress(() => ({ couponId: chosenId.value }))
  /** At the cashier there is a coupon for some ways to pay. */
  const { record: isShowPayTip } = useExtra(async () => {
    const { data } = await getPayCoupon({ businessType: 'CALL', orderId })
    return data?.some(({ available }) => available)
  })

  function selectFirst() {
    const { couponList } = lists.value!
    const chosen = couponList.find(({ id }) => String(id) === chosenId.value)
    const coupon = chosenId.value === '' ? undefined : (chosen ?? couponList[0])
    selectCoupon.value = coupon && { ...coupon, amount: Number(coupon.discountAmount) || 0 }
  }
  watch(lists, selectFirst, { flush: 'sync' })
  // The office may correct a fare, and a coupon may then be worth another amount.
  watch(
    () => Number(info().orderAmount),
    () => reloadQuietly(async () => (lists.value = await askCoupons())),
  )

  async function loadCoupons() {
    const answer = await askCoupons()
    // Another request may have been answered first.
    lists.value ??= answer
  }

  /** Loads the coupons again if they are still missing, but doesn't wait for them long. */
  async function awaitCoupons(isQuiet: boolean) {
    if (lists.value) return
    const known = new Promise<unknown>((resolve) => watch(lists, resolve, { once: true }))
    await withIndicator(() => Promise.race([known, inTime(loadCoupons, { isQuiet })])).catch(rethrowBug)
  }

  function take({ userCouponId: id, userCouponAmount: amount }: CouponChoice) {
    chosenId.value = String(id)
    selectCoupon.value = id === '' ? undefined : { id, amount }
  }

  const { send: goCouponPage } = useSending(async () => {
    await awaitCoupons(false)
    if (!lists.value || !onward.isHere()) return
    await openCouponChooser({ ...lists.value, couponId: selectCoupon.value?.id, params }, take)
  })

  const { send: pay } = useSending(async () => {
    await awaitCoupons(true)
    const { id: detailId, orderAmount } = info()
    // The cashier compares this with the present fare, so it must be the one for which the discount was told.
    const couponInfo = JSON.stringify(couponInfoOf(lists.value?.fare ?? orderAmount, selectCoupon.value))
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
