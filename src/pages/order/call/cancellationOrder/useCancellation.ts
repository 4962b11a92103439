import { computed, ref } from 'vue'
import type { Id } from '@/common/api/call'
import { cancelCarOrder } from '@/common/api/taxi'
import { ORDER_LABEL } from '@/common/const/order'
import { useBack } from '@/common/use/useBack'
import { useOnward } from '@/common/use/useOnward'
import { useSending } from '@/common/use/useSending'
import { alert, success } from '@/common/util/toast'
import { useLabels } from '@/features/order/useLabels'
import { t } from '@/locale'
import { onLoad, usePage } from '@/shell/lifecycle'
import { homePath } from '@/shell/routes'

const OTHER = '10000'

/** An id that is too long for a number would name another order. */
const asNumber = (id: string): Id => (id && Number.isSafeInteger(Number(id)) ? Number(id) : id)

export function useCancellation() {
  const { id = '', pageFrom } = usePage().query
  const [onward, goBack] = [useOnward(), useBack()]
  const { labels, load } = useLabels(ORDER_LABEL.CANCEL)
  const currentId = ref<Id>()
  const content = ref('')

  /** The last one needs no answer of the back end: a ride can always be cancelled. */
  const reasons = computed(() => [...labels.value, { id: OTHER, text: t('order.call_cancellationOrder.other') }])
  const isOther = computed(() => currentId.value === OTHER)

  async function leave() {
    const from = Number(pageFrom || 0)
    if (from === 0) await onward.switchTab(homePath)
    if (from === 1) await goBack()
  }

  const { send: canCelOrders } = useSending(async () => {
    const chosen = reasons.value.find((reason) => reason.id === currentId.value)
    if (!chosen) return alert(t('order.call_cancellationOrder.tip.cancelTip'))
    if (isOther.value && !content.value) return alert(t('order.call_cancellationOrder.placeholder.content'))
    const { code } = await cancelCarOrder({
      searchId: asNumber(id),
      search: isOther.value ? content.value : chosen.text,
    })
    if (code !== 200) return
    success(t('order.call_cancellationOrder.orderCancelled'))
    await leave()
  })

  onLoad(load)
  return { reasons, currentId, isOther, content, canCelOrders }
}
