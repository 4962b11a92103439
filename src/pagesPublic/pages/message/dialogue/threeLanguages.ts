import type { MessageText } from '@/common/api/chat'
import { sify, tify } from '@/common/text/tify'
import { type TranslationRequest, translate } from '@/platform/translation'

/** Milliseconds that a message waits for its translation. */
const PATIENCE = 3000
const CHINESE = /[\u4e00-\u9fff]/

/**
 * The translated text. If the service refuses, the typed one, and if it doesn't answer, the typed one in traditional
 * characters: the message is sent in any case.
 */
function translated(typed: string, request: TranslationRequest): Promise<string> {
  const ending = new AbortController()
  return new Promise((resolve) => {
    const limit = setTimeout(() => {
      resolve(tify(typed))
      ending.abort()
    }, PATIENCE)
    void translate(request, ending.signal).then((text) => {
      clearTimeout(limit)
      resolve(text ?? typed)
    })
  })
}

export async function inThreeLanguages(typed: string): Promise<MessageText> {
  if (CHINESE.test(typed)) {
    const messageCn = sify(typed)
    const messageEn = await translated(typed, { from: 'chinese_simplified', to: 'english', texts: [messageCn] })
    return { messageTw: tify(typed), messageCn, messageEn, originalMessage: typed }
  }
  const messageCn = await translated(typed, { from: 'english', to: 'chinese_simplified', texts: [typed] })
  return { messageTw: tify(messageCn), messageCn, messageEn: typed, originalMessage: typed }
}
