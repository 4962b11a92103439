import { computed, nextTick, ref, shallowRef, watch } from 'vue'
import { answerOf } from '@/common/answerOf'
import type { Id } from '@/common/api/call'
import { type Feedback, feedbackList } from '@/common/api/customer'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useRecord } from '@/common/loading/useRecord'
import { toggled } from '@/common/text/list'
import { useDelay } from '@/common/time/useDelay'
import { FEEDBACK_PAGE } from '@/features/feedback/pages'
import { onHide, usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { pageScrollTo } from '@/shell/scroll'
import { usePictureLookup } from '../usePictureLookup'
import { type Thread, entriesOf, focusOf, threadsOf } from './threads'

/** Milliseconds: three flashes of a second, and a little more. */
const HIGHLIGHT = 3200

/** All of the passenger's threads, or the one that a notice names, with the new reply marked. */
export function useThreads() {
  const { bizId, createTime } = usePage().query
  const delay = useDelay()
  const { lookUp, urlsOf } = usePictureLookup()
  const threads = useRecord(async () => threadsOf((await answerOf(feedbackList())).data, bizId))
  const unfolded = shallowRef<Id[]>([])
  const mayHighlight = ref(Boolean(bizId))
  const highlighted = computed(() => {
    const first = threads.record.value?.[0]
    return mayHighlight.value && first ? focusOf(first, createTime) : undefined
  })

  async function highlight() {
    await nextTick()
    void pageScrollTo({ selector: '.feedback-thread .flashing' })
    await delay(HIGHLIGHT)
    mayHighlight.value = false
  }

  watch(threads.record, (list = [], earlier) => {
    // Unfolds the thread of a notice at the first load only. Later loads leave the passenger's own choice.
    if (bizId && !earlier) unfolded.value = list.map(({ id }) => id)
    for (const { fileIds, replyFileIds } of list.flatMap(entriesOf)) [fileIds, replyFileIds].forEach(lookUp)
    if (highlighted.value) void highlight()
  })

  const toggle = ({ id }: Thread) => (unfolded.value = toggled(unfolded.value, id))

  const followUp = (entry: Feedback) =>
    navigateTo(pageUrl(FEEDBACK_PAGE, { feedbackInfo: { ...entry, childList: undefined } }))

  onShowOrChange(threads.load)
  onHide(() => (mayHighlight.value = false))
  return { threads, unfolded, highlighted, urlsOf, toggle, followUp }
}
