import { timeText } from '../clock'
import { driverOf } from '../ride/car'
import { type Ride, type Stage, liveryIdOf } from '../ride/rides'
import { ORDERS, notify, paragraphs } from './notices'

function wordsOf(ride: Ride): Partial<Record<Stage, [title: string, line: string]>> {
  const { name, plate } = driverOf(ride)
  const { request, useAt, liveryIds, remark } = ride.detail
  const time = timeText(useAt, 'M月D日 HH:mm')
  return {
    linedUp: ['預約成功', `已為您安排 ${time} 的車輛，出發前會通知司機資料。`],
    assigned: [liveryIds.length > 1 ? '已為您改派司機' : '司機已接單', `${name}（${plate}）將前往${request.address}。`],
    arrived: ['司機已到達', `${name}（${plate}）正在${request.address}等候，請盡快上車。`],
    unpaid: ['行程已結束', `本次車費 MOP ${ride.amount.toFixed(2)}，多謝乘搭。`],
    noReply: ['暫無司機接單', '附近車輛繁忙，訂單已結束，請稍後再試。'],
    failed: ['預約未能成功', `${time} 的車輛已約滿，請選擇其他時間。`],
    closed: ['訂單已關閉', `未能為 ${time} 的預約安排車輛，非常抱歉。`],
    cancelled: ['訂單已取消', `原因：${remark ?? '未有說明'}`],
  }
}

export const namesOfRide = (ride: Ride) => ({ orderType: ride.detail.request.orderType, dataId: liveryIdOf(ride) })

/** Sends a notice about the stage that a ride has just entered, if there is one. */
export function tellOfStage(ride: Ride) {
  const words = wordsOf(ride)[ride.detail.stage]
  if (!words) return
  const told = { type: ORDERS, title: words[0], content: paragraphs(words[1]), orderId: ride.id, orderNo: ride.number }
  notify(ride.customerId, { ...told, ...namesOfRide(ride) }, { at: ride.detail.since })
}
