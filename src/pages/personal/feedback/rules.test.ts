import { expect, it } from 'vitest'
import type { Feedback } from '@/common/api/customer'
import { bodyOf, readFollowedUp } from './form/body'
import { blocksOf, focusOf, threadsOf } from './history/threads'

/**
 * Makes a thread from a text such as "T a B": a capital letter has an answer, a small one hasn't. The follow-ups come
 * newest first.
 */
function threadOf(story: string, replyStatus: number | string = '1') {
  const [first, ...rest] = story.split(' ').map((id, day) => ({
    id,
    createTime: `2026-03-0${day + 1} 10:00:00`,
    ...(id === id.toUpperCase() && { replyContent: '多謝', replyTime: `2026-03-0${day + 1} 12:00:00` }),
  }))
  return threadsOf([{ ...first, replyStatus, childList: rest.length > 0 ? rest.reverse() : null } as Feedback])[0]!
}

/** Writes the parts of a thread: ">" is a follow-up, "<" a reply, "+" the link. */
const shown = (story: string, isFold: boolean, replyStatus?: number) =>
  blocksOf(threadOf(story, replyStatus), isFold)
    .map(({ entry, writer, canFollowUp }) => `${writer === 'platform' ? '<' : '>'}${entry.id}${canFollowUp ? '+' : ''}`)
    .join(' ')

it.each([
  ['t', '', ''],
  ['t A', '', ''],
  ['T', '<T+', '<T+'],
  ['T a', '<T', '<T >a'],
  ['T A', '<A+', '<T >A <A+'],
  ['T A b', '<A+', '<T >A <A >b'],
  ['T a B', '<B+', '<T >a >B <B+'],
  ['T a b', '<T', '<T >a >b'],
  ['T A b c', '<A', '<T >A <A >b >c'],
])('the thread "%s" shows "%s" folded and "%s" unfolded, and no link once it is closed', (story, folded, unfolded) => {
  expect([shown(story, true), shown(story, false)]).toEqual([folded, unfolded])
  expect(shown(story, true, 0) + shown(story, false, 0)).not.toContain('+')
})

it.each([
  ['2026-03-01 12:00:00', 'T'],
  ['2026-03-04 12:00:00', 'C'],
  ['2026-03-02 10:00:00', undefined],
  [undefined, undefined],
])('the reply of %s is that to %s', (time, id) => expect(focusOf(threadOf('T A b C'), time)?.id).toBe(id))

it.each([
  [undefined, [7, 8]],
  ['7', [7]],
  ['70', []],
])('keeps for the bizId %s the threads %j', (bizId, ids) => {
  expect(threadsOf([{ id: 7 }, { id: 8 }] as Feedback[], bizId).map(({ id }) => id)).toEqual(ids)
})

const NEW = { feedbackType: 9, feedbackBizType: 1 }
it.each<readonly [string | undefined, object]>([
  ['{"id":7,"parentId":"","feedbackType":1,"feedbackBizType":5}', { parentId: 7, feedbackType: 2, feedbackBizType: 5 }],
  ['{"id":8,"parentId":7,"feedbackBizType":5}', { parentId: 7, feedbackType: 2, feedbackBizType: 5 }],
  ...[undefined, '{"id":', 'null', '{}', '{"id":{}}'].map((info) => [info, NEW] as const),
])('a form opened with %s sends %j', (feedbackInfo, sent) => {
  const followedUp = readFollowedUp({ query: { feedbackInfo }, isFromOutside: false })
  const body = bodyOf({ content: ' ', ...NEW }, '3,4', followedUp)
  expect(body).toEqual({ content: ' ', fileIds: '3,4', ...sent })
})
