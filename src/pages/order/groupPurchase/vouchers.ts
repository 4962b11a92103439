import type { PurchaseTicket } from '@/common/api/purchase'
import { hidePhone } from '@/common/text/text'

export const VOUCHER = { toBeUsed: 0, used: 1, refunding: 2, refunded: 3 } as const

type Vouchers = PurchaseTicket[] | null | undefined

export const vouchersIn = (vouchers: Vouchers, state: number) =>
  (vouchers ?? []).filter(({ status }) => Number(status) === state)

/** Whether a voucher was returned, or is being returned. */
export const isReturned = ({ status }: PurchaseTicket) =>
  Number(status) === VOUCHER.refunding || Number(status) === VOUCHER.refunded

export const isBooked = ({ bookUseStoreId, bookUseDate }: PurchaseTicket) => Boolean(bookUseStoreId && bookUseDate)

/** The phone number of a voucher with some digits hidden, and without the area code in front. */
export const getHidePhone = (phone: string) => hidePhone(phone.slice(phone.startsWith('0086') ? 4 : 5))

/** Groups vouchers for the same store, time and phone. The groups are in the order of their first vouchers. */
export function bookingsOf(vouchers: PurchaseTicket[]): PurchaseTicket[][] {
  const groups = new Map<string, PurchaseTicket[]>()
  for (const voucher of vouchers) {
    const key = [voucher.bookUseStoreId, voucher.bookUseDate, voucher.bookUseTime, voucher.contactPhone].join('|')
    groups.set(key, [...(groups.get(key) ?? []), voucher])
  }
  return [...groups.values()]
}
