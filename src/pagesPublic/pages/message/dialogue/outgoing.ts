import type { Id } from '@/common/api/call'
import type { NewMessage, RideOrderMessage } from '@/common/api/chat'

type Content = { messageType: number; originalMessage?: string; messageTw?: Id }

/** The typed words, or the id of the picture. */
const contentOf = ({ messageType, originalMessage, messageTw }: Content) =>
  `${messageType} ${Number(messageType) === 1 ? messageTw : originalMessage}`

export const isSame = (one: Content, other: Content) => contentOf(one) === contentOf(other)

const isOwn = ({ receiverType }: RideOrderMessage) => Number(receiverType) === 2

/**
 * The sent messages that aren't in the history yet. Each new message of the history stands for the oldest equal one
 * that was sent, since people write «OK» twice. The first history doesn't show which of its messages are new.
 */
export function stillOut<Sent extends { message: NewMessage }>(
  sent: Sent[],
  before: RideOrderMessage[] | undefined,
  after: RideOrderMessage[] | undefined,
): Sent[] {
  if (!before || !after) return sent
  const left = [...sent]
  for (const message of after.filter((one) => isOwn(one) && !before.some(({ id }) => id === one.id))) {
    const place = left.findIndex((one) => isSame(one.message, message))
    if (place >= 0) left.splice(place, 1)
  }
  return left
}
