import { computed, ref, shallowRef } from 'vue'
import { type OrderCoupon, couponChooseRule, getCouponList } from '@/common/api/coupon'
import { useNewest } from '@/common/use/useNewest'
import { useSending } from '@/common/use/useSending'
import { isOn } from '@/common/util/codes'
import { throwFault } from '@/common/util/fault'
import { alert } from '@/common/util/toast'
import { type CouponChoice, openCouponChooser, splitCoupons } from '@/features/coupon/chooser'
import type { SubmitParam } from '@/features/deal/handOver'
import { t } from '@/locale'
import { couponParamsOf, isSound, withoutCoupon } from './order'

export const STILL_ASKING = '正在獲取優惠券信息，請稍後!'
const NOT_LOADED = '獲取優惠券失敗!'
const UNSOUND = '優惠券數據有誤，使用失敗!'

const choiceOf = ({ id, discountAmount, orderTotalAmount = '' }: OrderCoupon): CouponChoice => ({
  userCouponId: id,
  userCouponAmount: discountAmount,
  orderTotalAmount,
})

/** The order's coupon, and with it the amount to pay. The back end works both out anew for each quantity. */
export function useOrderCoupon() {
  const newest = useNewest()
  /** While it is set, `choice` is still that of the quantity before. */
  const lock = ref(false)
  const choice = shallowRef<CouponChoice>()
  const lists = shallowRef(splitCoupons([]))
  const available = ref(false)
  /** Whether the row names the discount. The order takes the coupon either way. */
  const useCoupon = ref(true)
  let asked: { deal: SubmitParam; quantity: number } | undefined
  let error = false
  let isWaiting = false

  function take(coupon?: CouponChoice) {
    const isUsable = coupon !== undefined && isSound(coupon)
    if (coupon && !isUsable) alert(UNSOUND)
    choice.value = isUsable ? coupon : withoutCoupon(asked!.deal, asked!.quantity)
  }

  /** Without rows the request has failed. */
  function settle(rows: OrderCoupon[] | null | undefined) {
    const best = rows?.[0]?.available ? rows[0] : undefined
    lock.value = false
    error = !rows
    available.value = Boolean(best)
    take(best && choiceOf(best))
    if (!rows) return
    lists.value = splitCoupons(rows)
    if (isWaiting) alert(t('life.submitOrder.getACoupon'))
    isWaiting = false
  }

  async function ask(deal: SubmitParam, quantity: number) {
    asked = { deal, quantity }
    lock.value = true
    const answer = await newest(getCouponList(couponParamsOf(deal, quantity))).catch(throwFault)
    settle(answer?.data)
  }

  /** `hasOpenOffers`: the first request claims coupons, and the passenger is told so. */
  function start(deal: SubmitParam, quantity: number, hasOpenOffers: boolean) {
    isWaiting = hasOpenOffers
    void ask(deal, quantity)
    couponChooseRule({ businessType: 'SALE' }).then(({ data }) => {
      if (data) useCoupon.value = isOn(data.isAutoChoose)
    }, throwFault)
  }

  function selectCoupon(coupon: CouponChoice) {
    useCoupon.value = coupon.userCouponId !== ''
    take(useCoupon.value ? coupon : undefined)
  }

  const { send: couponDetail } = useSending(async () => {
    if (!asked) return
    if (error) return alert(NOT_LOADED)
    if (lock.value) return alert(STILL_ASKING)
    const params = couponParamsOf(asked.deal, asked.quantity)
    await openCouponChooser({ ...lists.value, couponId: choice.value?.userCouponId, params }, selectCoupon)
  })

  const discount = computed(() =>
    Number(choice.value?.userCouponAmount) > 0 ? choice.value!.userCouponAmount : undefined,
  )

  const row = computed(() => {
    if (useCoupon.value && discount.value) return { text: `-MOP ${discount.value}`, isDiscount: true }
    if (available.value) return { text: lists.value.couponList.length + t('life.submitOrder.available') }
    return { text: t('life.submitOrder.unavailable') }
  })

  return { lock, choice, discount, row, start, ask, couponDetail }
}
