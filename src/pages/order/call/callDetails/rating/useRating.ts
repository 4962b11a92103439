import { type Ref, ref, watch } from 'vue'
import { evaluationSubmit } from '@/common/api/order'
import { ORDER_LABEL } from '@/common/const/order'
import { andReload } from '@/common/sending/reload'
import { useSending } from '@/common/sending/useSending'
import { toggled } from '@/common/text/list'
import { tellRow } from '@/features/order/rowChanges'
import { useLabels } from '@/features/order/useLabels'
import { useRideHere } from '@/features/ride/useRide'
import { t } from '@/locale'
import { showToast } from '@/shell/toast'
import type { Opening } from './levels'

/** The rating that the passenger writes. Its comment stays when the popup closes; its tags belong to one level. */
export function useRating(showNum: Ref<Opening | undefined>) {
  const { info, order } = useRideHere()
  const { labels, isLoaded, load } = useLabels(ORDER_LABEL.EVALUATE)
  const num = ref<Opening>('view')
  /** The texts of the chosen tags, in the order of their choice. */
  const descArray = ref<string[]>([])
  const desc = ref('')

  const tagsOf = (level: number) => labels.value.filter(({ labelType }) => Number(labelType) === level)

  function showElement(level: Opening) {
    num.value = level
    descArray.value = []
  }

  function open(opening?: Opening) {
    if (opening) showElement(opening)
    if (typeof opening === 'number' && !isLoaded.value) void load()
  }
  watch(showNum, open, { immediate: true })
  // Loads the tags early, so that they are there when the popup opens.
  if (!info.value?.orderEvaluation?.starLevel) void load()
  const close = () => (showNum.value = undefined)
  // A ride is rated only once. The rating may come from another phone, or from a try whose answer was lost.
  watch(() => info.value?.orderEvaluation?.starLevel, close)

  const selectEva = (text: string) => (descArray.value = toggled(descArray.value, text))

  const { send: handleEvaluation } = useSending(async () => {
    if (num.value === 'view') return
    const { id, orderId } = info.value!
    const rating = { starLevel: num.value, evaluationLabel: descArray.value.join(','), desc: desc.value }
    const { code } = await andReload(evaluationSubmit({ orderId, ...rating }), order.reload)
    if (code !== 200) return
    // The passenger may be back in the list before the order has loaded again.
    tellRow({ listType: 'taxi', id, orderEvaluation: rating })
    showToast({ title: t('order.call_callDetails.popup.evaluateSubmit'), icon: 'success', duration: 3000 })
    close()
  })

  return { num, tagsOf, isLoaded, descArray, desc, close, showElement, selectEva, handleEvaluation }
}
