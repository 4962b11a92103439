import { tolvikOrderStatus } from '@/common/api/dispatch'
import type { LiveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { inTime } from '@/common/use/inTime'
import type { Ask } from '@/common/use/usePolling'
import { successorOf } from './dispatch'

type Ended = Pick<LiveryOrder, 'status' | 'telecallOrderNo'> & {
  liveryInfo?: Partial<LiveryOrder['liveryInfo']> | null
}

/** For questions without which a step goes on. */
export const quietly: Ask = (call) => inTime(call, { isQuiet: true })

/** A ride that was handed to another car leaves a cancelled order behind. */
export const mayGoOn = ({ status, liveryInfo }: Ended) =>
  Number(status) === ORDER_STATUS.cancel && Boolean(liveryInfo?.driverId)

/** The order under which such a ride goes on. Only the dispatch knows it; it fails when that doesn't answer. */
export async function findSuccessor(order: Ended, ask = quietly) {
  if (!mayGoOn(order)) return
  const { telecallOrderNo: orderId } = order
  const answer = await ask(() => tolvikOrderStatus({ orderId })).catch((failure) => {
    // A refusal is an answer too: the dispatch forgets old orders.
    if (!failure?.code) throw failure
  })
  const next = successorOf(answer?.data)
  return next?.telecallOrderNo === orderId ? undefined : next
}
