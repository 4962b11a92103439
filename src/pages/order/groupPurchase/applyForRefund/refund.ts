import type { PurchaseOrder, PurchaseTicket } from '@/common/api/purchase'
import { accAdd } from '@/common/util/number'
import { VOUCHER, vouchersIn } from '../vouchers'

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

/** Whether the vouchers of a request, whose answer may be lost, are on their way back. */
export function isRefundOut({ ticket }: PurchaseOrder, { ticketIds }: { ticketIds: string }): boolean {
  const returned = [...vouchersIn(ticket, VOUCHER.refunding), ...vouchersIn(ticket, VOUCHER.refunded)]
  return ticketIds.split(',').every((number) => returned.some((voucher) => voucher.ticket === number))
}
