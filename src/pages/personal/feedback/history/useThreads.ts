import { computed, nextTick, ref, shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import { type Feedback, feedbackList } from '@/common/api/customer'
import { useDelay } from '@/common/use/useDelay'
import { useNewest } from '@/common/use/useNewest'
import { throwFault } from '@/common/util/fault'
import { toggled } from '@/common/util/list'
import { FEEDBACK_PAGE } from '@/features/feedback/pages'
import { onHide, onLoad, usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { pageScrollTo } from '@/shell/scroll'
import { usePictureLookup } from '../usePictureLookup'
import { type Thread, entriesOf, focusOf, threadsOf } from './threads'

/** Three flashes of a second, and a little more. */
const HIGHLIGHT = 3200

/** All of the passenger's threads, or the one that a notice names, with the reply that it told of. */
export function useThreads() {
  const { bizId, createTime } = usePage().query
  const newest = useNewest()
  const delay = useDelay()
  const { lookUp, urlsOf } = usePictureLookup()
  const list = shallowRef<Thread[]>([])
  const unfolded = shallowRef<Id[]>([])
  const mayHighlight = ref(Boolean(bizId))
  const highlighted = computed(() =>
    mayHighlight.value && list.value[0] ? focusOf(list.value[0], createTime) : undefined,
  )

  async function highlight() {
    await nextTick()
    void pageScrollTo({ selector: '.feedback-thread .flashing' })
    await delay(HIGHLIGHT)
    mayHighlight.value = false
  }

  async function load() {
    const { code, data } = await newest(feedbackList())
    if (code !== 200) return
    list.value = threadsOf(data, bizId)
    unfolded.value = bizId ? list.value.map(({ id }) => id) : []
    for (const { fileIds, replyFileIds } of list.value.flatMap(entriesOf)) [fileIds, replyFileIds].forEach(lookUp)
    if (highlighted.value) await highlight()
  }

  const refresh = () => void load().catch(throwFault)
  const toggle = ({ id }: Thread) => (unfolded.value = toggled(unfolded.value, id))

  async function followUp(entry: Feedback) {
    const form = await navigateTo(pageUrl(FEEDBACK_PAGE, { feedbackInfo: { ...entry, childList: undefined } }))
    form.channel.on('refresh', refresh)
  }

  onLoad(refresh)
  onHide(() => (mayHighlight.value = false))
  return { list, unfolded, highlighted, urlsOf, toggle, followUp }
}
