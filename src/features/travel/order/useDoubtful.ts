import type { TaxiOrderListItem } from '@/common/api/order'
import type { LiveryOrderRequest, NewLiveryOrder } from '@/common/api/taxi'
import { rethrowBug } from '@/common/rethrowBug'
import { useIndicator } from '@/common/sending/useIndicator'
import { findDoubtful, idsOf, isInDoubt, noteTold, unknownTaxis } from '@/features/ride/doubt'
import { newRideUrl } from '@/features/ride/link'
import { t } from '@/locale'
import { showDialog } from '@/shell/dialog'
import { usePage } from '@/shell/lifecycle'
import { navigateTo } from '@/shell/navigation'
import { hideToast } from '@/shell/toast'
import { wayText } from './earlierTaxi'

const GOT_IT = 'travel.confirmCar_confirmCar.modalBtn'

/** The passenger's choices in a request. The road is left out, since it is measured anew each time. */
const wishOf = (request: LiveryOrderRequest) =>
  JSON.stringify({ ...request, estimatedDistance: undefined, estimatedTime: undefined })

type Steps = {
  submit: () => Promise<NewLiveryOrder | undefined>
  callAnyway: () => unknown
  /** The passenger's newest taxis, from whichever phone they were called. */
  taxis: TaxiOrderListItem[]
}

/** Before another taxi is called, looks for one that may be on its way: its answer was lost, or another phone has called it. */
export function useDoubtful() {
  const page = usePage()
  const withIndicator = useIndicator()
  const find = () => withIndicator(findDoubtful, t('common.tip.submiting'))

  /** Looks for the order right after it was sent. Fails if nobody can tell. */
  async function findSent(): Promise<NewLiveryOrder | undefined> {
    try {
      const lost = await find()
      return lost && idsOf(lost.taxi)
    } catch (failure) {
      // The toast about the lost call would hide the important message.
      hideToast()
      if (isInDoubt())
        void showDialog({ content: t('booking.order.inDoubt'), confirmText: t(GOT_IT), showCancel: false })
      throw failure
    }
  }

  /**
   * Offers to call a taxi all the same. If nobody can tell what became of the last one, the passenger must not be left
   * without any.
   */
  async function offerCall(callAnyway: () => unknown) {
    if (!isInDoubt()) return
    const { confirm } = await showDialog({
      content: t('booking.order.stillInDoubt'),
      confirmText: t('booking.order.callAnyway'),
      cancelText: t(GOT_IT),
      isCancelMain: true,
    })
    if (confirm) callAnyway()
  }

  /**
   * Tells of earlier taxis, the newest first, and notes them once that was read. The ride opens over the page, which keeps
   * the passenger's choices for the next press.
   */
  async function tellEarlier(taxis: TaxiOrderListItem[]) {
    const ways = taxis.map((taxi) => wayText({ ...taxi, ...taxi.detail }))
    const { confirm, cancel } = await showDialog({
      content: t('booking.order.earlier', { taxi: ways.join('\n') }),
      confirmText: t('booking.order.view'),
      cancelText: t('shell.close'),
    })
    if (!confirm && !cancel) return
    for (const { detail } of taxis) noteTold(detail)
    if (confirm) await navigateTo(newRideUrl(idsOf(taxis[0]!)))
  }

  /**
   * Sends the new order unless an earlier one has to be dealt with first. Gives the order that the passenger should
   * see. The press of the button is over as soon as a dialog waits for an answer.
   */
  async function unlessCalled(wish: LiveryOrderRequest, { submit, callAnyway, taxis }: Steps) {
    let lost: Awaited<ReturnType<typeof findDoubtful>>
    try {
      lost = await find()
    } catch (failure) {
      rethrowBug(failure)
      // A passenger who has left the page wants no taxi any more.
      if (!page.isClosed) void offerCall(callAnyway)
      return
    }
    if (lost && wishOf(lost.request) === wishOf(wish)) return idsOf(lost.taxi)
    const earlier = lost ? [lost.taxi] : unknownTaxis(taxis, wish)
    if (earlier.length === 0) return submit()
    if (!page.isClosed) void tellEarlier(earlier)
  }

  return { unlessCalled, findSent }
}
