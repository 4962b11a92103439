/*
 * Takes feedback from passengers and shows them their threads. A submission is checked for missing
 * fields, brought to fixed types and held against the rules in `refusalOf`; only then does
 * `receive` store it. The office's answers do not come from a call: `answerWhatIsDue` is handed
 * over as the `tick` of this business and writes them once they are due.
 */
import type { Business, Calls, List } from '../business'
import { fileOf } from '../files/files'
import { type Customer, forPassenger } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking } from '../reply'
import { type Written, allEntries, answerWhatIsDue, mayFollowUp, receive, shownThread, threadsOf } from './threads'

/**
 * Gives the message for the first broken rule, or undefined when the entry may be stored.
 */
function refusalOf({ content, feedbackType, feedbackBizType, fileIds, parentId }: Written, passenger: Customer) {
  // Splitting an empty text would give one empty id, which no file has, and feedback without
  // pictures would be refused.
  const ids = fileIds ? fileIds.split(',') : []
  const thread = threadsOf(passenger).find(({ id }) => id === parentId)
  // Spreading counts code points, so an emoji of two UTF-16 units counts as one character.
  if ([...content].length > 400) return '內容不能超過400字'
  if (![1, 2, 9].includes(Number(feedbackType))) return '反饋類型不正確'
  if (![1, 2, 3, 4, 5, 6].includes(Number(feedbackBizType))) return '反饋場景不正確'
  // At most three pictures, each the passenger's own or one of the operator's.
  if (ids.length > 3 || !ids.every((id) => fileOf(id, passenger))) return '圖片不正確'
  // A follow-up must name the first entry of one of the passenger's own threads, not another
  // follow-up.
  return parentId === undefined || (thread && mayFollowUp(thread)) ? undefined : '此反饋不能再次回覆'
}

const calls: Calls = (api) => {
  api.get(
    '/prod-api/app/feedback/list',
    forPassenger((context, passenger) => ok(context, threadsOf(passenger).map(shownThread))),
  )
  api.post(
    '/prod-api/app/feedback/submit',
    forPassenger(async (context, passenger) => {
      const body = await bodyOf<Written>(context)
      const missing = lacking(body, ['content', 'feedbackType', 'feedbackBizType'])
      if (missing) return refuseLacking(context, missing)
      // `refusalOf` compares ids strictly, so a parent sent as "5" has to become 5. An empty
      // parent starts a new thread.
      const written = {
        content: String(body.content),
        feedbackType: Number(body.feedbackType),
        feedbackBizType: Number(body.feedbackBizType),
        fileIds: String(body.fileIds ?? ''),
        parentId: body.parentId ? Number(body.parentId) : undefined,
      }
      const refusal = refusalOf(written, passenger)
      if (refusal) return refuse(context, refusal)
      receive(passenger, written)
      return ok(context)
    }),
  )
}

const received: List = {
  name: 'feedback.received',
  title: 'Feedback, the newest first',
  // `map` makes a new array, so `reverse` leaves the stored order alone.
  lines: () =>
    allEntries()
      .map(({ content, feedbackType, feedbackBizType, fileIds, parentId }) => ({
        text: `${content} · kind ${feedbackType} · scene ${feedbackBizType} · files [${fileIds}] · thread ${parentId ?? 'new'}`,
      }))
      .reverse(),
}

export default { title: 'Feedback', calls, tick: answerWhatIsDue, lists: [received] } satisfies Business
