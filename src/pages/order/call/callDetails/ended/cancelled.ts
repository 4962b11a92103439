import { ORDER_STATUS } from '@/common/const/rideStatus'
import { dateFormat } from '@/common/time/date'
import { KIND } from '@/features/ride/kinds'
import { type RideInfo, panelOf } from '@/features/ride/states'

const TITLES: Record<number, string> = {
  [ORDER_STATUS.cancel]: 'order.call_callDetails.map.orderCancelled',
  [ORDER_STATUS.closed]: 'order.call_callDetails.map.orderClosed',
  [ORDER_STATUS.noReply]: 'order.call_callDetails.map.orderNoReply',
}

/** The contents of a cancelled order. If a driver had taken it, it shows when it was called, otherwise for when. */
export function cancelledView(info: RideInfo) {
  const hadDriver = panelOf(info) === 'orderReceivedCancel'
  const wantedAt = info.orderType === KIND.now ? info.createTime : info.useTime
  return {
    title: TITLES[info.status] ?? '',
    time: hadDriver ? info.createTime : wantedAt && dateFormat(wantedAt, 'yyyy-MM-DD HH:mm'),
    hasDivider: !hadDriver && info.orderType === KIND.booked,
    showsDriverOnly: hadDriver && info.isShare,
  }
}
