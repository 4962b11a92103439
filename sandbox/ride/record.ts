import type { LiveryOrder } from '../../src/common/api/taxi'
import { timeText } from '../clock'
import { driverOf } from './car'
import { type Ride, STATUS, dispatchNumberOf, liveryIdOf, statusOf } from './rides'

function moneyOf({ amount, payment, detail }: Ride): Partial<LiveryOrder> {
  if (!payment) return detail.stage === 'unpaid' ? { orderAmount: amount.toFixed(2), amount: amount.toFixed(2) } : {}
  return {
    orderAmount: amount.toFixed(2),
    amount: payment.amount.toFixed(2),
    discountAmount: (amount - payment.amount).toFixed(2),
    orderCouponId: payment.orderCoupon?.id ?? null,
    payCouponId: payment.payCoupon?.id ?? null,
    payTime: timeText(payment.at),
  }
}

/**
 * A ride as the app reads it. As in life, the record names a passenger only if somebody else has called, and a drop-off
 * only if one was chosen. Under an id from before a reassignment the ride is a cancelled order.
 */
export function recordOf(ride: Ride, liveryId = liveryIdOf(ride)): LiveryOrder {
  const { request, since, useAt, hasDriver, remark, evaluation } = ride.detail
  const { orderType, address, lat, lon, toAddress, toLat, toLon, isOpenGetOffAddress, infoParam } = request
  const driver = hasDriver ? driverOf(ride, liveryId) : undefined
  const present = { status: statusOf(ride), remark, orderEvaluation: evaluation ?? null, ...moneyOf(ride) }
  return {
    id: liveryId,
    orderId: ride.id,
    orderNo: ride.number,
    telecallOrderNo: dispatchNumberOf(liveryId),
    orderType: orderType as LiveryOrder['orderType'],
    address,
    lat,
    lon,
    isOpenGetOffAddress,
    ...(Number(isOpenGetOffAddress) === 1 ? { toAddress, toLat, toLon } : { toAddress: '', toLat: '', toLon: '' }),
    createTime: timeText(ride.createdAt),
    // Half a second more, since a conversion from the phone's clock and back may lose a millisecond.
    useTime: timeText(useAt + 500),
    updateTime: timeText(since),
    carNumber: driver?.plate,
    liveryInfo: {
      ...infoParam,
      ...(infoParam.isCallOther !== 1 && { passengerAreaCode: '', passengerPhone: '', passengerName: '' }),
      driverId: driver?.id,
      driverName: driver?.name,
      driverPhone: driver?.phone,
      driverAvatar: driver?.avatar,
      respondGroupId: driver?.color,
    },
    ...(liveryId === liveryIdOf(ride) ? present : { status: STATUS.cancelled, remark: '已改派其他車輛' }),
  }
}
