import type { Id, Value } from '@/common/api/call'
import type { PayCoupon } from '@/common/api/coupon'
import type { PayChannel, PayDiscountTitle } from '@/common/api/pay'
import { PAY_COUPON_TYPE, SUPPORTS_TYPE } from '@/common/const/payment'
import { accSub } from '@/common/text/number'

export type Channel = PayChannel & { payDiscountTitleList: PayDiscountTitle[] }
/** The best payment coupon of each channel that has one, by the channel's id. */
export type MaxDiscount = Partial<Record<number, { couponId: Id; discount: Value }>>

/** The types of channels that serve each way of paying. */
const TYPES = { senseless: [1, 3], wakeUp: [2, 3] }
/** The least payment in MOP, since banks take none of 0. */
const LEAST = 0.1

/** The channels that can be used here for this way of paying, each with its promotional lines. */
export function offeredChannels(
  channels: PayChannel[],
  titles: PayDiscountTitle[],
  way: keyof typeof TYPES = 'wakeUp',
): Channel[] {
  return channels
    .map((channel) => ({ ...channel, id: Number(channel.id) }))
    .filter(({ id, type }) => TYPES[way].includes(Number(type)) && SUPPORTS_TYPE()[way].includes(id))
    .map((channel) => ({
      ...channel,
      payDiscountTitleList: titles.filter(({ payId }) => Number(payId) === channel.id),
    }))
}

export const usableCoupons = (coupons: PayCoupon[], base: Value) =>
  coupons.filter(({ available, fullAmount }) => available && Number(fullAmount ?? 0) <= Number(base))

const fits = ({ applicableValue }: PayCoupon, channel: Channel) =>
  PAY_COUPON_TYPE.some(({ value, id }) => id === channel.id && applicableValue?.split(',').includes(value))

/** The best coupon of each channel. Among equal discounts the first one counts. */
export function getMaxDiscount(channels: Channel[], coupons: PayCoupon[]): MaxDiscount {
  const best: MaxDiscount = {}
  for (const channel of channels)
    for (const { id, discountAmount } of coupons.filter((coupon) => fits(coupon, channel))) {
      const known = best[channel.id]
      if (!known || Number(discountAmount) > Number(known.discount))
        best[channel.id] = { couponId: id, discount: discountAmount ?? 0 }
    }
  return best
}

/** The channel of the coupon that an earlier try has bound to the order. If there are several, the last one. */
export function channelOfCoupon(channels: Channel[], coupons: PayCoupon[], couponId?: Id): number | undefined {
  const bound = coupons.find(({ id }) => String(id) === String(couponId))
  return bound && channels.findLast((channel) => fits(bound, channel))?.id
}

/** The amount after a discount. Without one it keeps the form in which it came. */
export const amountAfter = (base: Value, discount?: Value): Value =>
  discount === undefined ? base : Math.max(LEAST, accSub(base, discount))

export const isAmount = (amount: Value | undefined): amount is Value => /^\d+(\.\d{1,2})?$/.test(String(amount))
