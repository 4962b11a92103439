import type { Feedback } from '@/common/api/customer'

export type Thread = Feedback & { childList: Feedback[] }
/** A part of a thread: the reply to an entry, or a follow-up. */
export type Block = { entry: Feedback; writer: 'platform' | 'passenger'; canFollowUp?: boolean }

const byAge = (one: Feedback, other: Feedback) => String(one.createTime).localeCompare(other.createTime)

/** The threads with their follow-ups, oldest first. With a `bizId` only that thread. */
export const threadsOf = (list: Feedback[] | null, bizId?: string): Thread[] =>
  (list ?? [])
    .filter(({ id }) => !bizId || String(id) === bizId)
    .map((thread) => ({ ...thread, childList: [...(thread.childList ?? [])].sort(byAge) }))

export const entriesOf = (thread: Thread): Feedback[] => [thread, ...thread.childList]

/** The entry whose reply was written at that time. */
export const focusOf = (thread: Thread, time?: string) =>
  time ? entriesOf(thread).find(({ replyTime }) => replyTime === time) : undefined

/** The parts of a thread. Folded it shows only the newest reply. Only the end of a conversation can be followed up. */
export function blocksOf(thread: Thread, isFold: boolean): Block[] {
  if (!thread.replyContent) return []
  const entries = entriesOf(thread)
  const { childList } = thread
  const mayFollowUp = Number(thread.replyStatus) === 1
  if (isFold) {
    const entry = entries.findLast(({ replyContent }) => replyContent)!
    const isAtEnd = childList.length === 0 || childList.slice(-2).includes(entry)
    return [{ entry, writer: 'platform', canFollowUp: mayFollowUp && isAtEnd }]
  }
  return entries.flatMap((entry) => {
    const followUp: Block[] = entry === thread ? [] : [{ entry, writer: 'passenger' }]
    const canFollowUp = mayFollowUp && entry === entries.at(-1)
    return entry.replyContent ? [...followUp, { entry, writer: 'platform', canFollowUp }] : followUp
  })
}
