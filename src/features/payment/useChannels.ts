import { computed, ref, shallowRef } from 'vue'
import type { Id, Value } from '@/common/api/call'
import { type PayCoupon, getPayCoupon } from '@/common/api/coupon'
import { payConfigList, payDiscountTitleList } from '@/common/api/pay'
import { inTime } from '@/common/use/inTime'
import {
  type Channel,
  amountAfter,
  channelOfCoupon,
  getMaxDiscount,
  isAmount,
  offeredChannels,
  usableCoupons,
} from './channels'

/** What channels and coupons must know of an order. */
export type Payable = {
  /** MOP, after the order's own coupon and before any payment coupon. */
  amount?: Value
  businessType?: string
  /** Without it no payment coupons are asked for. */
  couponQuery?: Parameters<typeof getPayCoupon>[0]
  /** The payment coupon that an earlier try has bound to the order. */
  boundCouponId?: Id
}

/** A coupon taken off an amount that isn't known would show a price that nobody charges. */
const NO_AMOUNT = { errMsg: 'request:fail no amount' }

/** The channels of an order, the chosen one, its best coupon, and the amount that follows from them. */
export function useChannels() {
  const base = ref<Value>()
  /** Nothing until they have come, or where none can pay. */
  const bankList = shallowRef<Channel[]>()
  const bankId = ref<number>()
  const coupons = shallowRef<PayCoupon[]>([])

  const maxDiscount = computed(() => getMaxDiscount(bankList.value ?? [], coupons.value))
  const coupon = computed(() => (bankId.value === undefined ? undefined : maxDiscount.value[bankId.value]))
  const orderAmount = computed(() =>
    base.value === undefined ? undefined : amountAfter(base.value, coupon.value?.discount),
  )

  /** An order can be paid without its coupons. What came later would change the amount under the finger. */
  async function couponsOf({ couponQuery }: Payable, amount: Value) {
    const answer = couponQuery && (await inTime(() => getPayCoupon(couponQuery), { patience: 5000 }).catch(() => null))
    return usableCoupons(answer?.data ?? [], amount)
  }

  /** The channels are asked for beside the order, whose amount shows as soon as it is known. */
  async function load(coming: Promise<Payable>) {
    const channels = payConfigList()
    // It is waited for below, unless the order fails first.
    channels.catch(() => {})
    const order = await coming
    if (!isAmount(order.amount)) throw NO_AMOUNT
    base.value = order.amount
    const [all, titles, usable] = await Promise.all([
      channels,
      payDiscountTitleList({ businessType: order.businessType, payType: 2 }),
      couponsOf(order, order.amount),
    ])
    const offered = offeredChannels(all.data ?? [], titles.data ?? [])
    bankList.value = offered.length > 0 ? offered : undefined
    // Who pays again after a refusal pays by the same channel.
    const isKept = offered.some(({ id }) => id === bankId.value)
    if (!isKept) bankId.value = channelOfCoupon(offered, usable, order.boundCouponId) ?? offered[0]?.id
    coupons.value = usable
  }

  const select = (id: number) => void (bankId.value = id)
  return { bankList, bankId, maxDiscount, coupon, orderAmount, load, select }
}
