import type { Id } from '@/common/api/call'
import type { PurchaseOrder, PurchaseTicket, TicketBooking } from '@/common/api/purchase'
import { isSlotClosed } from '@/features/deal/days'
import type { TicketMessage } from '../handOver'
import { VOUCHER, vouchersIn } from '../vouchers'

export type Choice = { useStoreId?: Id; useDate: string; useTime: string; bookNum: number }
type Slots = Pick<TicketMessage, 'timeList' | 'excludeDates'>

/** The time slot for a new date: the one from before if it is open, otherwise the first open one, if any. */
export function slotOn(date: string, before: string, { timeList, excludeDates }: Slots): string {
  return [before, ...timeList].find((slot) => slot && !isSlotClosed(excludeDates, slot, date)) ?? ''
}

/** The first field without a choice. */
export function missingIn({ useStoreId, useDate, useTime }: Choice, { timeList }: Slots) {
  if (useStoreId === undefined) return 'useStoreId'
  if (!useDate) return 'useDate'
  if (timeList.length > 0 && !useTime) return 'useTime'
}

export function bodyOf({ useStoreId, useDate, useTime, bookNum }: Choice, message: TicketMessage): TicketBooking {
  return {
    useStoreId: useStoreId!,
    useDate,
    ...(message.timeList.length > 0 && { useTime }),
    bookNum,
    ticketNos: message.ticketList.slice(0, bookNum).map(({ ticket }) => ticket),
    orderId: message.orderId,
    goodsId: message.goodsInfo.goodsId,
  }
}

/**
 * Whether the order shows the booking of a request whose answer may be lost. A change of date names no vouchers, since
 * it moves all of them.
 */
export function isBookedAs({ ticket }: PurchaseOrder, asked: TicketBooking): boolean {
  const { ticketNos, useStoreId, useDate, useTime, contactPhone, contactName } = asked
  const booking = { bookUseStoreId: useStoreId, bookUseDate: useDate, bookUseTime: useTime, contactPhone, contactName }
  const fields = Object.entries(booking).filter(([, value]) => value !== undefined)
  const unused = vouchersIn(ticket, VOUCHER.toBeUsed)
  const moved = ticketNos.length > 0 ? unused.filter((voucher) => ticketNos.includes(voucher.ticket)) : unused
  const isMoved = (voucher: PurchaseTicket) =>
    fields.every(([name, value]) => String(voucher[name as keyof typeof booking]) === String(value))
  return moved.length > 0 && moved.every(isMoved)
}
