import type { Id } from '@/common/api/call'
import type { NewLiveryOrder } from '@/common/api/taxi'
import { strToDate } from '@/common/util/date'
import { type Query, decode, pageUrl, readRecord } from '@/shell/address'

export const RIDE_PAGE = '/pages/order/call/callDetails'

/** What the ride page is opened with. Whatever else an opener puts in travels on when the trip is shared. */
export type CallDetailsInfo = {
  liveryId?: Id
  orderId?: Id
  telecallOrderNo?: string
  /** 1: only the dispatch system still keeps the order. */
  historyOrder?: number
  orderType?: number
  /** Somebody else's trip; such a record also has `id` and `useTime`. */
  isShare?: boolean
  id?: Id
  useTime?: string
}

/** For an order that was just placed. */
export const newRideUrl = (order: NewLiveryOrder) => pageUrl(RIDE_PAGE, { info: order, pType: 'create' })

const DAY = 86_400_000

/** Anybody can write a link: a record that is broken, or names no order, counts as missing. */
export function readLink({ info = '', dataType }: Query): CallDetailsInfo {
  const record =
    readRecord<CallDetailsInfo>(info) ?? (dataType === 'change' ? readRecord<CallDetailsInfo>(decode(info)) : undefined)
  const namesOrder = ['string', 'number'].includes(typeof record?.liveryId) && /^[\w-]+$/.test(String(record?.liveryId))
  const isPlain = [record?.historyOrder, record?.useTime].every((value) => !value || typeof value !== 'object')
  return namesOrder && isPlain ? record! : {}
}

/** A link is of no use from the same time on the day after its ride. */
export const isTimeOver = (useTime: string | undefined, now = Date.now()) =>
  Boolean(useTime) && now - strToDate(useTime).getTime() >= DAY
