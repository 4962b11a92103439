import type { Id, Value } from '@/common/api/call'
import type { Feedback } from '@/common/api/customer'
import { SUGGESTION } from '@/features/feedback/kinds'
import { type Opened, readOwnRecord } from '@/shell/address'

export type FollowedUp = Partial<Feedback> & { id: Id }
export type Form = { content: string; feedbackType: Value; feedbackBizType: Value }

/**
 * Reads the entry to follow up. It counts as missing without an id, and if a link has brought it: the page would show a
 * stranger's words as the operator's reply.
 */
export function readFollowedUp(page: Opened): FollowedUp | undefined {
  const entry = readOwnRecord<Feedback>(page, 'feedbackInfo')
  return entry?.id && typeof entry.id !== 'object' ? { ...entry, id: entry.id } : undefined
}

/** The request's body. A follow-up always goes to its thread, even if it answers the reply to another follow-up. */
export function bodyOf(form: Form, fileIds: string, entry?: FollowedUp) {
  if (!entry) return { ...form, fileIds }
  const { id, parentId, feedbackBizType = form.feedbackBizType } = entry
  return { content: form.content, feedbackType: SUGGESTION, fileIds, parentId: parentId || id, feedbackBizType }
}
