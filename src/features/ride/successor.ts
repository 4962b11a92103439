import { tolvikOrderStatus } from '@/common/api/dispatch'
import type { LiveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { inTime } from '@/common/loading/inTime'
import type { Ask } from '@/common/loading/usePolling'
import { successorOf } from './dispatch'

type Ended = Pick<LiveryOrder, 'status' | 'telecallOrderNo'> & {
  liveryInfo?: Partial<LiveryOrder['liveryInfo']> | null
}

/** Makes a call whose failure doesn't stop the step. */
const quietly: Ask = (call) => inTime(call, { isQuiet: true })

/** Whether a cancelled order may go on as another one, because its ride was handed to another car. */
export const mayGoOn = ({ status, liveryInfo }: Ended) =>
  Number(status) === ORDER_STATUS.cancel && Boolean(liveryInfo?.driverId)

/**
 * The order under which such a ride goes on. Only the dispatch knows it, so this fails if the dispatch doesn't answer.
 */
export async function findSuccessor(order: Ended, ask = quietly) {
  if (!mayGoOn(order)) return
  const { telecallOrderNo: orderId } = order
  const answer = await ask(() => tolvikOrderStatus({ orderId })).catch((failure) => {
    // A refusal counts as an answer, since the dispatch forgets old orders.
    if (!failure?.code) throw failure
  })
  const next = successorOf(answer?.data)
  return next?.telecallOrderNo === orderId ? undefined : next
}
