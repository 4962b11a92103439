import type { MessageText } from '@/common/api/chat'
import { sify, tify } from '@/common/util/tify'
import { type TranslationRequest, translate } from '@/platform/translation'

/** The driver won't wait longer for a translation. */
const PATIENCE = 3000
const CHINESE = /[\u4e00-\u9fff]/

/** A message goes out in any case: as typed when the service refuses, in traditional script when it is silent. */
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
