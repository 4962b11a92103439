import { computed, ref } from 'vue'
import {
  type MessageTemplate,
  bizMessageTemplateAdd,
  bizMessageTemplateDel,
  bizMessageTemplateList,
} from '@/common/api/chat'
import { useExtra } from '@/common/loading/useExtra'
import { useNewest } from '@/common/loading/useNewest'
import { reloadQuietly } from '@/common/reloadQuietly'
import { orDone } from '@/common/sending/orDone'
import { andReload } from '@/common/sending/reload'
import { useIndicator } from '@/common/sending/useIndicator'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { inPageLanguage } from '@/features/messages/chat'
import { t } from '@/locale'
import { inThreeLanguages } from './threeLanguages'

export type Phrase = { id: MessageTemplate['id']; messageText: string; isOwn: boolean }

function phraseOf(template: MessageTemplate): Phrase {
  const isOwn = Number(template.isCommon) !== 1
  return { id: template.id, isOwn, messageText: isOwn ? template.originalMessage : inPageLanguage(template) }
}

/** The quick replies: those of the system, and those that the passenger adds and deletes. */
export function usePhrases() {
  const withIndicator = useIndicator()
  const newest = useNewest()
  const ask = async () => (await bizMessageTemplateList()).rows ?? []
  const { record: templates } = useExtra(ask)
  const isAdding = ref(false)

  const list = computed(() => (templates.value ?? []).map(phraseOf))

  async function load() {
    templates.value = await newest(ask())
  }

  async function isAdded(typed: string) {
    await load()
    return list.value.some(({ isOwn, messageText }) => isOwn && messageText === typed)
  }

  const adding = useSending(async (typed: string) => {
    if (!typed) return alert(t('message.message.commonTemTip'))
    await withIndicator(async () => {
      const texts = await inThreeLanguages(typed)
      const send = () => bizMessageTemplateAdd({ isCommon: 0, messageType: 0, ...texts })
      await orDone(send, () => isAdded(typed))
    })
    isAdding.value = false
    alert('添加常用語成功')
    void reloadQuietly(load)
  })

  const removing = useSending(async ({ id }: Phrase) => {
    const drop = () => (templates.value = templates.value?.filter((template) => template.id !== id))
    await withIndicator(() => andReload(bizMessageTemplateDel(id).then(drop), load))
  })

  return { list, isAdding, add: adding.send, remove: removing.send }
}
