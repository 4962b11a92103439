import type { Id, Value } from '@/common/api/call'
import { amountAfter, isAmount } from '@/features/payment/channels'

/** The order's coupon as the partner names it: what it takes off, or only the price after it, as `discountAmount`. */
export type PartnerCoupon = { id?: Id; amount?: Value; discountAmount?: Value }

/**
 * The amount of an order after its coupon. The back end takes off the coupon with this `id`, whatever else the partner
 * says, so without one the whole amount is due.
 */
export function amountDue(full: Value, { id, amount, discountAmount }: PartnerCoupon): Value {
  if (!id) return full
  if (Number(amount) > 0) return amountAfter(full, amount)
  const price = isAmount(discountAmount) ? Number(discountAmount) : 0
  return price > 0 && price < Number(full) ? price : full
}
