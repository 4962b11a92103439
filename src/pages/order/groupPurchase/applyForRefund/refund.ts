import type { PurchaseOrder, PurchaseTicket } from '@/common/api/purchase'
import { accAdd } from '@/common/util/number'
import { isBooked, isReturned } from '../vouchers'

/** So many of the unused vouchers, first those without a booking; none where there are fewer. */
export function vouchersToReturn(unused: PurchaseTicket[], count: number): PurchaseTicket[] {
  if (count > unused.length) return []
  return unused.toSorted((one, other) => Number(isBooked(one)) - Number(isBooked(other))).slice(0, count)
}

/** Whether it matters to the passenger which of the vouchers go back. */
export const areDistinct = (unused: PurchaseTicket[]) =>
  unused.some((voucher) => isBooked(voucher) || voucher.contactName)

/** How many of the chosen vouchers can still go back. Nobody's booking goes in place of another unasked. */
export function countLeft(unused: PurchaseTicket[], chosen: PurchaseTicket[]): number {
  const isChosen = (voucher: PurchaseTicket) => chosen.some(({ ticket }) => ticket === voucher.ticket)
  const left = areDistinct(unused) ? unused.filter(isChosen) : unused
  return Math.min(chosen.length, left.length)
}

export function refundOf(vouchers: PurchaseTicket[]) {
  if (vouchers.length === 0) return undefined
  return {
    ticketNumber: vouchers.length,
    refundAmount: vouchers.reduce((sum, { factAmount }) => accAdd(sum, factAmount || 0), 0),
    ticketIds: vouchers.map(({ ticket }) => ticket).join(','),
  }
}

/** Whether the vouchers of a request, whose answer may be lost, are on their way back. */
export function isRefundOut({ ticket }: PurchaseOrder, { ticketIds }: { ticketIds: string }): boolean {
  const returned = (ticket ?? []).filter(isReturned)
  return ticketIds.split(',').every((number) => returned.some((voucher) => voucher.ticket === number))
}
