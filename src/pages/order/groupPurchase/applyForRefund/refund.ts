import type { PurchaseOrder, PurchaseTicket } from '@/common/api/purchase'
import { accAdd } from '@/common/text/number'
import { isBooked, isReturned } from '../vouchers'

/**
 * The unused vouchers to return, as many as wanted, beginning with those without a booking. None if there are fewer.
 */
export function vouchersToReturn(unused: PurchaseTicket[], count: number): PurchaseTicket[] {
  if (count > unused.length) return []
  return unused.toSorted((one, other) => Number(isBooked(one)) - Number(isBooked(other))).slice(0, count)
}

/** Whether the vouchers differ for the passenger, because some are booked or bear a name. */
export const areDistinct = (unused: PurchaseTicket[]) =>
  unused.some((voucher) => isBooked(voucher) || voucher.contactName)

/** The number of chosen vouchers that can still be returned. A booked voucher never replaces another one by itself. */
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

/**
 * Whether one of these vouchers has another booking now. The back end refuses vouchers that were used or returned, but
 * would take back a booked one without a word.
 */
export const areBookedAnew = (vouchers: PurchaseTicket[], { ticket: now }: PurchaseOrder): boolean =>
  vouchers.some(({ ticket, bookUseDate, bookUseTime }) => {
    const voucher = now?.find((one) => one.ticket === ticket)
    return voucher && isBooked(voucher) && (voucher.bookUseDate !== bookUseDate || voucher.bookUseTime !== bookUseTime)
  })

/** Whether the vouchers of a request are being refunded. Its answer may be lost. */
export function isRefundOut({ ticket }: PurchaseOrder, { ticketIds }: { ticketIds: string }): boolean {
  const returned = (ticket ?? []).filter(isReturned)
  return ticketIds.split(',').every((number) => returned.some((voucher) => voucher.ticket === number))
}
