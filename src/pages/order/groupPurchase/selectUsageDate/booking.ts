import type { Id } from '@/common/api/call'
import type { TicketBooking } from '@/common/api/purchase'
import { isSlotClosed } from '@/features/deal/days'
import type { TicketMessage } from '../handOver'

export type Choice = { useStoreId?: Id; useDate: string; useTime: string; bookNum: number }
type Slots = Pick<TicketMessage, 'timeList' | 'excludeDates'>

/** The slot that is chosen on a new date: the one from before where it is open, else the first that is, else none. */
export function slotOn(date: string, before: string, { timeList, excludeDates }: Slots): string {
  return [before, ...timeList].find((slot) => slot && !isSlotClosed(excludeDates, slot, date)) ?? ''
}

/** The first field that is still to be chosen. */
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
