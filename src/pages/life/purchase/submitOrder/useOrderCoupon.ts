import { computed, ref, shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import { type OrderCoupon, couponChooseRule, getCouponList } from '@/common/api/coupon'
import { inTime } from '@/common/loading/inTime'
import { useNewest } from '@/common/loading/useNewest'
import { rethrowBug } from '@/common/rethrowBug'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { isOn } from '@/common/text/codes'
import { type CouponChoice, openCouponChooser, splitCoupons } from '@/features/coupon/chooser'
import type { SubmitParam } from '@/features/deal/handOver'
import { t } from '@/locale'
import { couponParamsOf, isSound, withoutCoupon } from './order'

export const STILL_ASKING = '正在獲取優惠券信息，請稍後!'
const UNSOUND = '優惠券數據有誤，使用失敗!'

const choiceOf = ({ id, discountAmount, orderTotalAmount = '' }: OrderCoupon): CouponChoice => ({
  userCouponId: id,
  userCouponAmount: discountAmount,
  orderTotalAmount,
})

/** The order's coupon, and the amount to pay with it. The back end calculates both again for each quantity. */
export function useOrderCoupon() {
  const newest = useNewest()
  /** While this is true, `choice` still belongs to the last quantity. */
  const lock = ref(false)
  const choice = shallowRef<CouponChoice>()
  const lists = shallowRef(splitCoupons([]))
  const available = ref(false)
  /** The coupons couldn't be loaded, so the order is paid without one. */
  const hasFailed = ref(false)
  /** Whether the row shows the discount. The order uses the coupon either way. */
  const useCoupon = ref(true)
  let asked: { deal: SubmitParam; quantity: number } | undefined
  /** The passenger's choice: a coupon's id, which counts only for this quantity, or an empty text for none. */
  let chosenId: Id | undefined
  let isWaiting = false

  function take(coupon?: CouponChoice) {
    const isUsable = coupon !== undefined && isSound(coupon)
    if (coupon && !isUsable) alert(UNSOUND)
    choice.value = isUsable ? coupon : withoutCoupon(asked!.deal, asked!.quantity)
  }

  function takeFrom(rows: readonly OrderCoupon[]) {
    const best = rows[0]?.available ? rows[0] : undefined
    const chosen = lists.value.couponList.find(({ id }) => String(id) === String(chosenId))
    available.value = Boolean(best)
    take(best && chosenId !== '' ? choiceOf(chosen ?? best) : undefined)
  }

  /** Loads the coupons. If a renewal fails, the known ones stay. */
  async function load({ isRenewal = false } = {}) {
    lock.value = true
    const question = () => getCouponList(couponParamsOf(asked!.deal, asked!.quantity))
    const answer = await newest(inTime(question)).catch(rethrowBug)
    lock.value = false
    if (!answer && isRenewal) return
    hasFailed.value = !answer
    lists.value = splitCoupons(answer?.data)
    takeFrom(answer?.data ?? [])
    if (!answer) return
    if (isWaiting) alert(t('life.submitOrder.getACoupon'))
    isWaiting = false
  }

  function ask(deal: SubmitParam, quantity: number) {
    asked = { deal, quantity }
    if (chosenId) chosenId = undefined
    void load()
  }

  /**
   * Loads the coupons for the first time. With `hasOpenOffers` this request also claims coupons, and the passenger is
   * told so.
   */
  function start(deal: SubmitParam, quantity: number, hasOpenOffers: boolean) {
    isWaiting = hasOpenOffers
    ask(deal, quantity)
    couponChooseRule({ businessType: 'SALE' }).then(({ data }) => {
      if (data && chosenId === undefined) useCoupon.value = isOn(data.isAutoChoose)
    }, rethrowBug)
  }

  function selectCoupon(coupon: CouponChoice) {
    const isNone = coupon.userCouponId === ''
    // If no coupon fits, confirming "none" declines nothing, and a larger order gets its coupon.
    chosenId = isNone && !available.value ? undefined : coupon.userCouponId
    useCoupon.value = chosenId !== ''
    take(isNone ? undefined : coupon)
  }

  const { send: couponDetail } = useSending(async () => {
    if (!asked) return
    if (lock.value) return alert(STILL_ASKING)
    if (hasFailed.value) return void load()
    const params = couponParamsOf(asked.deal, asked.quantity)
    await openCouponChooser({ ...lists.value, couponId: choice.value?.userCouponId, params }, selectCoupon)
  })

  const discount = computed(() =>
    Number(choice.value?.userCouponAmount) > 0 ? choice.value!.userCouponAmount : undefined,
  )

  const row = computed(() => {
    if (useCoupon.value && discount.value) return { text: `-MOP ${discount.value}`, isDiscount: true }
    if (available.value) return { text: lists.value.couponList.length + t('life.submitOrder.available') }
    if (lock.value) return { text: '' }
    return { text: t(hasFailed.value ? 'ordering.couponsUnknown' : 'life.submitOrder.unavailable') }
  })

  /** Loads the coupons again, since they may have changed. A chosen coupon stays if it can still be used. */
  const renew = () => load({ isRenewal: true })

  return { lock, choice, discount, row, start, ask, renew, couponDetail }
}
