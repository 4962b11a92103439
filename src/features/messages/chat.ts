import type { MessageText, RideOrderMessage } from '@/common/api/chat'
import { getLanguageText } from '@/common/text/text'
import { dateFormat } from '@/common/time/date'
import { t } from '@/locale'

/** The time of a message, without the date if it is from today. Empty if the record has no time. */
export const chatTime = (createTime?: string | null) =>
  createTime ? dateFormat(createTime, dateFormat(createTime) === dateFormat() ? 'HH:mm' : 'yyyy-MM-DD HH:mm') : ''

export const inPageLanguage = (text?: Partial<MessageText> | null) =>
  getLanguageText(text, 'messageTw', 'messageCn', 'messageEn') || ''

const KINDS: Record<number, string> = {
  1: 'message.message.picture',
  2: 'message.message.voice',
  3: 'message.message.video',
}

/** A message in one line: its text, or its kind in brackets. */
export function summaryOf(message?: RideOrderMessage | null): string {
  const type = Number(message?.messageType)
  if (type === 0) return inPageLanguage(message)
  return KINDS[type] ? `[${t(KINDS[type])}]` : ''
}
