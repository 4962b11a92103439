import { computed, ref } from 'vue'
import type { Id } from '@/common/api/call'
import { cancelCarOrder, liveryOrder } from '@/common/api/taxi'
import { ORDER_LABEL, ORDER_STATUS } from '@/common/const/order'
import { inBackground } from '@/common/request'
import { useBack } from '@/common/use/useBack'
import { useOnward } from '@/common/use/useOnward'
import { useSending } from '@/common/use/useSending'
import { throwFault } from '@/common/util/fault'
import { alert, success } from '@/common/util/toast'
import { tellRow } from '@/features/order/rowChanges'
import { useLabels } from '@/features/order/useLabels'
import { t } from '@/locale'
import { onLoad, usePage } from '@/shell/lifecycle'
import { homePath } from '@/shell/routes'

const OTHER = '10000'
const PATIENCE = 10_000

/** An id that is too long for a number would name another order. */
const asNumber = (id: string): Id => (id && Number.isSafeInteger(Number(id)) ? Number(id) : id)

export function useCancellation() {
  const { id = '', pageFrom } = usePage().query
  const [onward, goBack] = [useOnward(), useBack()]
  const { labels, load } = useLabels(ORDER_LABEL.CANCEL)
  const currentId = ref<Id>()
  const content = ref('')
  const sentReasons = new Set<string>()

  /** The last one needs no answer of the back end: a ride can always be cancelled. */
  const reasons = computed(() => [...labels.value, { id: OTHER, text: t('order.call_cancellationOrder.other') }])
  const isOther = computed(() => currentId.value === OTHER)

  async function finish() {
    tellRow({ listType: 'taxi', id, status: ORDER_STATUS.cancel })
    success(t('order.call_cancellationOrder.orderCancelled'))
    const from = Number(pageFrom || 0)
    if (from === 0) await onward.switchTab(homePath)
    if (from === 1) await goBack()
  }

  /** A try may be carried out and its answer lost. The reason tells it from a reassignment, which cancels the order too. */
  async function finishIfCarriedOut() {
    const { data } = await inBackground(AbortSignal.timeout(PATIENCE), () => liveryOrder({ id }))
    if (Number(data?.status) === ORDER_STATUS.cancel && sentReasons.has(data.remark ?? '')) await finish()
  }

  const { send: canCelOrders } = useSending(async () => {
    const chosen = reasons.value.find((reason) => reason.id === currentId.value)
    if (!chosen) return alert(t('order.call_cancellationOrder.tip.cancelTip'))
    if (isOther.value && !content.value) return alert(t('order.call_cancellationOrder.placeholder.content'))
    const search = isOther.value ? content.value : chosen.text
    sentReasons.add(search)
    const answer = await cancelCarOrder({ searchId: asNumber(id), search }).catch(throwFault)
    if (answer?.code === 200) await finish()
    else if (id) finishIfCarriedOut().catch(throwFault)
  })

  onLoad(load)
  return { reasons, currentId, isOther, content, canCelOrders }
}
