import type { CancelFeeRule, CharterBusOrder, CharterBusRequest } from '../../src/common/api/bus'
import { DAY, HOUR, MINUTE, now, timeText } from '../clock'
import { type Order, defineOrders } from '../order/book'
import { type Bus, MERCHANT } from './offers'

export const PAY_MINUTES = 30
export const CANCEL_FEES: CancelFeeRule[] = [
  { timeS: 0, timeE: 12, cost: 50 },
  { timeS: 12, timeE: 24, cost: 30 },
  { timeS: 24, timeE: 48, cost: 10 },
]
/** The time before the pick-up at which a bus is arranged, and the duration of a refund. */
const ARRANGING = 6 * HOUR
const REFUNDING = 10 * MINUTE

const DRIVER = { driverName: '黃師傅', carNumber: 'MT-28-66', driverPhone: '66280066' }

export type HireDetail = {
  request: CharterBusRequest & { passengerRemark?: string }
  bus: Bus
  cost: CharterBusOrder['charterBusCost']
  /** The pick-up, by the world's clock. */
  startsAt: number
  refund?: { at: number; reason: string }
  rating?: { starLevel: number; desc: string; at: number }
}
export type Hire = Order<HireDetail>

export const hires = defineOrders<HireDetail>({ kind: 'BUS', letter: 'B', closeMinutes: () => PAY_MINUTES })

/** The id by which a hire is rated. Another one loads and pays it. */
export const ratingIdOf = ({ id }: Hire) => id + 600_000

/** The hire's state. After the payment it follows from the clock. */
export function statusOf({ payment, closed, detail }: Hire): number {
  const { refund, startsAt, request, bus } = detail
  if (closed) return closed.reason === 'timeout' ? 235 : 230
  if (!payment) return 200
  if (refund) return now() < refund.at + REFUNDING ? 220 : 225
  if (now() >= startsAt + (request.useDay - 1) * DAY + bus.package.time * HOUR) return 215
  return now() >= Math.max(startsAt - ARRANGING, payment.at + MINUTE) ? 210 : 205
}

export function shownHire(hire: Hire): CharterBusOrder {
  const { request, bus, cost, startsAt, rating } = hire.detail
  const { useDay, address, toAddress, lat, lon, isCallOther } = request
  const { passengerName, passengerAreaCode, passengerPhone, passengerRemark } = request
  const status = statusOf(hire)
  return {
    status,
    orderType: 6,
    orderId: ratingIdOf(hire),
    amount: hire.amount,
    useDay,
    address,
    toAddress,
    createTime: timeText(hire.createdAt),
    payTime: hire.payment && timeText(hire.payment.at),
    // Half a second more gives the whole second of the pick-up, since the two clocks are read a moment apart.
    useTime: timeText(startsAt + 500),
    attrName: bus.attrName,
    brandName: bus.brandName,
    merchantName: MERCHANT.name,
    merchantId: MERCHANT.id,
    orderEvaluation: rating && { desc: rating.desc, createTime: timeText(rating.at) },
    charterBusInfo: {
      lat,
      lon,
      isCallOther,
      passengerName,
      passengerAreaCode,
      passengerPhone,
      passengerRemark,
      ...((status === 210 || status === 215) && DRIVER),
    },
    charterBusPackage: bus.package,
    charterBusCost: cost,
  }
}
