import { computed, ref } from 'vue'
import type { Id } from '@/common/api/call'
import { type LiveryOrder, cancelCarOrder, liveryOrder } from '@/common/api/taxi'
import { ORDER_LABEL } from '@/common/const/order'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { inTime } from '@/common/loading/inTime'
import { rethrowBug } from '@/common/rethrowBug'
import { useBack } from '@/common/sending/useBack'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { alert, success } from '@/common/showing/toast'
import { tellRow } from '@/features/order/rowChanges'
import { useLabels } from '@/features/order/useLabels'
import { RIDE_PAGE } from '@/features/ride/link'
import { phaseOf, shownState } from '@/features/ride/states'
import { findSuccessor } from '@/features/ride/successor'
import { t } from '@/locale'
import { onLoad, usePage } from '@/shell/lifecycle'
import { pageUrl, pages } from '@/shell/navigation'
import { homePath } from '@/shell/routes'

const OTHER = '10000'

/** An id that is too large for a number stays a text, since rounding would make it another order's. */
const asNumber = (id: string): Id => (id && Number.isSafeInteger(Number(id)) ? Number(id) : id)

export function useCancellation() {
  const { id = '', pageFrom } = usePage().query
  const [onward, goBack] = [useOnward(), useBack()]
  const { labels, load } = useLabels(ORDER_LABEL.CANCEL)
  const isAnswered = ref(false)
  const currentId = ref<Id>()
  const content = ref('')
  const sentReasons = new Set<string>()
  const triedIds = new Set<string>()

  /**
   * The last reason is the app's own, so that a ride can be cancelled even if the back end doesn't answer. All reasons
   * appear together, so that none moves under the finger.
   */
  const reasons = computed(() =>
    isAnswered.value ? [...labels.value, { id: OTHER, text: t('order.call_cancellationOrder.other') }] : [],
  )
  const isOther = computed(() => currentId.value === OTHER)

  async function finish() {
    tellRow({ listType: 'taxi', id, status: ORDER_STATUS.cancel })
    success(t('order.call_cancellationOrder.orderCancelled'))
    const from = Number(pageFrom || 0)
    if (from === 0) await onward.switchTab(homePath)
    if (from === 1) await goBack()
  }

  /**
   * Finds out what became of an order that can't be cancelled any more. Either an earlier try has cancelled it and its
   * answer was lost, which the order's reason tells. Or the ride was handed to another car, which is still coming. Or
   * it has ended in another way, which the ride tells.
   */
  async function followUp(liveryId: string, search: string): Promise<unknown> {
    const { data } = await inTime(() => liveryOrder({ id: liveryId }), { isQuiet: true })
    if (!data || phaseOf(shownState(data)) !== 'final') return
    if (sentReasons.has(data.remark ?? '')) return finish()
    const next = await findSuccessor(data).catch(rethrowBug)
    if (!next) return showRide(data)
    if (!triedIds.has(String(next.liveryId)) && onward.isHere()) return cancel(String(next.liveryId), search)
  }

  function showRide({ id: liveryId, orderId, telecallOrderNo }: LiveryOrder) {
    if (pages().at(-2)?.path === RIDE_PAGE) return goBack()
    return onward.redirectTo(pageUrl(RIDE_PAGE, { info: { liveryId, orderId, telecallOrderNo } }))
  }

  const { send: cancel } = useSending(async (liveryId: string, search: string) => {
    triedIds.add(liveryId)
    sentReasons.add(search)
    const answer = await cancelCarOrder({ searchId: asNumber(liveryId), search }).catch(rethrowBug)
    if (answer?.code === 200) await finish()
    else if (liveryId) followUp(liveryId, search).catch(rethrowBug)
  })

  function canCelOrders() {
    const chosen = reasons.value.find((reason) => reason.id === currentId.value)
    if (!chosen) return alert(t('order.call_cancellationOrder.tip.cancelTip'))
    if (isOther.value && !content.value) return alert(t('order.call_cancellationOrder.placeholder.content'))
    return cancel([...triedIds].at(-1) ?? id, isOther.value ? content.value : chosen.text)
  }

  onLoad(async () => {
    await inTime(load, { isQuiet: true }).catch(rethrowBug)
    isAnswered.value = true
  })
  return { reasons, currentId, isOther, content, canCelOrders }
}
