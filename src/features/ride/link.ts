import type { Id } from '@/common/api/call'
import type { NewLiveryOrder } from '@/common/api/taxi'
import { strToDate } from '@/common/time/date'
import { type Query, decode, pageUrl, readRecord } from '@/shell/address'

export const RIDE_PAGE = '/pages/order/call/callDetails'

/** The record that opens the ride page. If a trip is shared, all of its fields are passed on. */
export type CallDetailsInfo = {
  liveryId?: Id
  orderId?: Id
  telecallOrderNo?: string
  /** 1: only the dispatch system still keeps the order. */
  historyOrder?: number
  orderType?: number
  /** The trip is somebody else's. Its record also has `id` and `useTime`. */
  isShare?: boolean
  id?: Id
  useTime?: string
}

/** The address of the ride page for an order that was just placed. */
export const newRideUrl = (order: NewLiveryOrder) => pageUrl(RIDE_PAGE, { info: order, pType: 'create' })

const DAY = 86_400_000

/**
 * Reads the record of a link. Anybody can write one, so a broken record, or one without an order, counts as missing.
 */
export function readLink({ info = '', dataType }: Query): CallDetailsInfo {
  const record =
    readRecord<CallDetailsInfo>(info) ?? (dataType === 'change' ? readRecord<CallDetailsInfo>(decode(info)) : undefined)
  const namesOrder = ['string', 'number'].includes(typeof record?.liveryId) && /^[\w-]+$/.test(String(record?.liveryId))
  const isPlain = [record?.historyOrder, record?.useTime].every((value) => !value || typeof value !== 'object')
  return namesOrder && isPlain ? record! : {}
}

/** Whether a ride's time is more than a day ago. A link to a shared trip has then expired. */
export const isTimeOver = (useTime: string | undefined, now = Date.now()) =>
  Boolean(useTime) && now - strToDate(useTime).getTime() >= DAY
