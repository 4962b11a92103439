import type { RideOrderMessage } from '@/common/api/chat'
import { strToDate } from '@/common/time/date'
import { chatTime, inPageLanguage } from '@/features/messages/chat'

export type ChatLine = {
  id: RideOrderMessage['id']
  /** The time above the message, after a pause. */
  dateText?: string
  writer?: 'driver' | 'passenger'
  avatar?: string
  /** Missing for voice and video. */
  body?: { text: string } | { thumbnailUrl?: string; url?: string }
  isRead: boolean
  isRecallable: boolean
}

const WRITERS: Record<number, ChatLine['writer']> = { 1: 'driver', 2: 'passenger' }
/** The seconds without a message after which the time is shown again. */
const PAUSE = 300

/** The time of a message. NaN if it isn't known, so that every comparison with it is false. */
const momentOf = ({ createTime }: RideOrderMessage) => (createTime ? strToDate(createTime).getTime() : NaN)
const secondsBetween = (earlier: number, later: number) => Math.trunc((later - earlier) / 1000)

function bodyOf(message: RideOrderMessage, isOwn: boolean): ChatLine['body'] {
  const type = Number(message.messageType)
  if (type === 0) return { text: (isOwn && message.originalMessage) || inPageLanguage(message) }
  if (type === 1) return { thumbnailUrl: message.thumbnailUrl, url: message.messageFileUrl || undefined }
}

/**
 * The lines of the chat. `revocatSecond` is the number of seconds in which the passenger can recall a message; 0 allows
 * none.
 */
export function linesOf(messages: RideOrderMessage[], revocatSecond: number, now: number): ChatLine[] {
  return messages.map((message, index) => {
    const before = messages[index - 1]
    const isDiffMin = !before || !(secondsBetween(momentOf(before), momentOf(message)) <= PAUSE)
    const writer = WRITERS[message.receiverType]
    const isOwn = writer === 'passenger'
    const body = writer && bodyOf(message, isOwn)
    const isRecent = revocatSecond > 0 && secondsBetween(momentOf(message), now) < revocatSecond
    return {
      id: message.id,
      dateText: isDiffMin ? chatTime(message.createTime) : undefined,
      writer,
      avatar: (isOwn ? message.passengerHeadFileUrl : message.driverHeadFileUrl)?.[0],
      body,
      isRead: Number(message.isRead) === 1,
      isRecallable: isOwn && body !== undefined && isRecent,
    }
  })
}

/** The pictures that haven't expired, and the index of the tapped one among them; -1 if it has expired. */
export function previewOf(lines: ChatLine[], tapped: ChatLine) {
  const pictures = lines.flatMap(({ id, body }) => (body && 'url' in body && body.url ? [{ id, url: body.url }] : []))
  return { urls: pictures.map(({ url }) => url), current: pictures.findIndex(({ id }) => id === tapped.id) }
}

/** The poll's data about the messages that the page already has, by which the back end can say that nothing is new. */
export function heldOf(messages: RideOrderMessage[]) {
  const newest = messages.at(-1)
  return { newestId: newest?.id, messageCount: messages.length, isRead: newest?.isRead }
}
