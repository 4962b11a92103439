import type { PurchaseTicket } from '@/common/api/purchase'
import { hidePhone } from '@/common/util/text'

export const VOUCHER = { toBeUsed: 0, used: 1, refunding: 2, refunded: 3 } as const

type Vouchers = PurchaseTicket[] | null | undefined

export const vouchersIn = (vouchers: Vouchers, state: number) =>
  (vouchers ?? []).filter(({ status }) => Number(status) === state)

/** It went back, or is on its way. */
export const isReturned = ({ status }: PurchaseTicket) =>
  Number(status) === VOUCHER.refunding || Number(status) === VOUCHER.refunded

export const isBooked = ({ bookUseStoreId, bookUseDate }: PurchaseTicket) => Boolean(bookUseStoreId && bookUseDate)

/** A voucher's phone comes with its area code in front. */
export const getHidePhone = (phone: string) => hidePhone(phone.slice(phone.startsWith('0086') ? 4 : 5))

/** Vouchers that go to the same store at the same time under the same phone, in the order of their first. */
export function bookingsOf(vouchers: PurchaseTicket[]): PurchaseTicket[][] {
  const groups = new Map<string, PurchaseTicket[]>()
  for (const voucher of vouchers) {
    const key = [voucher.bookUseStoreId, voucher.bookUseDate, voucher.bookUseTime, voucher.contactPhone].join('|')
    groups.set(key, [...(groups.get(key) ?? []), voucher])
  }
  return [...groups.values()]
}
