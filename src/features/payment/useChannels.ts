import { computed, ref, shallowRef } from 'vue'
import type { Id, Value } from '@/common/api/call'
import { type PayCoupon, getPayCoupon } from '@/common/api/coupon'
import { payConfigList } from '@/common/api/pay'
import { inTime } from '@/common/loading/inTime'
import { asFromHere } from '@/common/request'
import { patienceNow } from '@/common/slowLine'
import { t } from '@/locale'
import {
  type Channel,
  amountAfter,
  channelOfCoupon,
  getMaxDiscount,
  isAmount,
  offeredChannels,
  usableCoupons,
} from './channels'
import { loadTitles } from './titles'
import { opensHere } from './waysToPay'

/** The data of an order that its channels and coupons depend on. */
export type Payable = {
  /** The MOP after the order's own coupon and before any payment coupon. */
  amount?: Value
  businessType?: string
  /** The query for payment coupons. Without it none are loaded. */
  couponQuery?: Parameters<typeof getPayCoupon>[0]
  /** The payment coupon that an earlier try has bound to the order. */
  boundCouponId?: Id
}

/** The failure for an order without an amount. A coupon taken off an unknown amount would show a wrong price. */
const NO_AMOUNT = { errMsg: 'request:fail no amount' }

/** The failure for an order that can't be paid, now or later. `reason` is shown to the passenger. */
export const nothingToPay = (reason: string) => ({ errMsg: 'request:fail nothing to pay', statusCode: 404, reason })

/** The channels of an order, the chosen one, its best coupon, and the amount that results. */
export function useChannels() {
  const base = ref<Value>()
  /** Undefined until the channels have come, and if none of them can be used here. */
  const bankList = shallowRef<Channel[]>()
  const bankId = ref<number>()
  const coupons = shallowRef<PayCoupon[]>([])

  const maxDiscount = computed(() => getMaxDiscount(bankList.value ?? [], coupons.value))
  const coupon = computed(() => (bankId.value === undefined ? undefined : maxDiscount.value[bankId.value]))
  const orderAmount = computed(() =>
    base.value === undefined ? undefined : amountAfter(base.value, coupon.value?.discount),
  )

  /**
   * Loads the coupons, but not for long: an order can be paid without them, and a late coupon would change the amount
   * under the finger.
   */
  async function couponsOf({ couponQuery }: Payable, amount: Value) {
    const answer =
      couponQuery && (await inTime(() => getPayCoupon(couponQuery), { patience: patienceNow(5000) }).catch(() => null))
    return usableCoupons(answer?.data ?? [], amount)
  }

  /** Loads the channels while the order is still loading. The amount shows as soon as it is known. */
  async function load(coming: Promise<Payable>) {
    const channels = payConfigList()
    const askCoupons = asFromHere(couponsOf)
    // The failure is handled below, unless the order fails first.
    channels.catch(() => {})
    const order = await coming
    if (!isAmount(order.amount)) throw NO_AMOUNT
    base.value = order.amount
    const [all, titles, usable] = await Promise.all([
      channels,
      loadTitles({ businessType: order.businessType, payType: 2 }),
      askCoupons(order, order.amount),
    ])
    const known = offeredChannels(all.data ?? [], titles)
    const offered = known.filter(({ id }) => opensHere(id))
    bankList.value = offered.length > 0 ? offered : undefined
    if (known.length > 0 && !bankList.value) throw nothingToPay(t('unavailable.banks'))
    // After a refusal the passenger's channel stays chosen.
    const isKept = offered.some(({ id }) => id === bankId.value)
    if (!isKept) bankId.value = channelOfCoupon(offered, usable, order.boundCouponId) ?? offered[0]?.id
    coupons.value = usable
  }

  const select = (id: number) => void (bankId.value = id)
  return { bankList, bankId, maxDiscount, coupon, orderAmount, load, select }
}
