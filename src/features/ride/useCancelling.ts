import { type LiveryOrderRequest, cancelCarOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/order'
import { isUnanswered } from '@/common/request'
import { useIndicator } from '@/common/use/useIndicator'
import { useSending } from '@/common/use/useSending'
import { throwFault } from '@/common/util/fault'
import { success } from '@/common/util/toast'
import { t } from '@/locale'
import { getStorage } from '@/platform/storage'
import { usePage } from '@/shell/lifecycle'
import { submitOrder, taxiOrders } from './doubt'
import { CANCEL_REASON } from './noCar'
import { requestAgain } from './resubmission'
import type { NoCar } from './useNoCar'
import type { Order } from './useOrder'
import type { OrdinaryTaxi } from './useOrdinaryTaxi'
import type { Search } from './useSearch'

type Parts = { order: Order; search: Search; noCar: NoCar; ordinaryTaxi: OrdinaryTaxi }

const DONE = 200

/** The ways out of a search for a car: giving up, calling an ordinary taxi instead, and ordering the same ride anew. */
export function useCancelling({ order, search, noCar, ordinaryTaxi }: Parts) {
  const page = usePage()
  const withIndicator = useIndicator()
  const reload = () => order.reload({ withIndicator: true })

  /** One at a time. */
  const { send } = useSending(noCar.whileEnding)

  /** False when there was nothing left to cancel. */
  async function cancel(reason: string): Promise<boolean> {
    try {
      return (await cancelCarOrder({ searchId: order.shareInfo.value.liveryId!, search: reason })).code === DONE
    } catch (failure) {
      // It may have been carried out, and only its answer lost: the order then bears the reason.
      const now = await reload()
      if (!isUnanswered(failure) || now?.remark !== reason) throw failure
      return true
    }
  }

  /** A car that has taken the order in the last moment is not sent away. */
  const findsCar = () => withIndicator(search.findsCar)

  async function giveUp(reason: string) {
    if (await findsCar()) return
    if (await cancel(reason)) success(t('order.call_callDetails.popup.cancelSuccess'))
    await reload()
  }

  /** Only when the radio call is cancelled for sure, or two taxis would come. */
  async function callInstead() {
    if (await findsCar()) return
    const isCancelled = (await cancel(CANCEL_REASON.byPassenger)) || (await reload())?.status === ORDER_STATUS.cancel
    if (isCancelled) ordinaryTaxi.open()
  }

  async function waitAgain() {
    const request = requestAgain(order.record.value!, getStorage<LiveryOrderRequest>('updateOrderReload'))
    if (!request || (await findsCar())) return
    if (!(await cancel(CANCEL_REASON.expired))) return reload()
    const answer = await taxiOrders.send(() => submitOrder(request)).catch(throwFault)
    if (answer?.code !== DONE || !answer.data) return order.reloadAfterSubmission()
    // Also who has gone back must hear that a taxi is called.
    if (page.isClosed) success(t('travel.common.hasBeenSubmitted'))
    const { liveryId, orderId, telecallOrderNo } = answer.data
    return order.follow({ liveryId, orderId, telecallOrderNo }, { withIndicator: true })
  }

  return {
    cancelCarOrder: (reason: string) => send(() => giveUp(reason)),
    callInstead: () => send(callInstead),
    preOrderSubmit: () => send(waitAgain),
  }
}
