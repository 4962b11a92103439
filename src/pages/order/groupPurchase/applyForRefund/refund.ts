import type { PurchaseTicket } from '@/common/api/purchase'
import { accAdd } from '@/common/util/number'

/** The first so many of the unused vouchers; nothing where there are fewer. */
export function refundOf(unused: PurchaseTicket[], count: number) {
  if (count > unused.length) return undefined
  const vouchers = unused.slice(0, count)
  return {
    ticketNumber: count,
    refundAmount: vouchers.reduce((sum, { factAmount }) => accAdd(sum, factAmount || 0), 0),
    ticketIds: vouchers.map(({ ticket }) => ticket).join(','),
  }
}
