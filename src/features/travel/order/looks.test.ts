import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { timed } from '@/common/slowLine'
import { type Look, lookFor, refusalAfter } from './looks'

const SECOND = 1000
const after = <Answer>(seconds: number, answer: Answer) =>
  new Promise<Answer>((resolve) => void setTimeout(resolve, seconds * SECOND, answer))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Each look is known after so many seconds. The first one refuses the ride. */
test.each([
  ['all are quick', 0.2, [0.1, 0.3, 0.2], { after: 0.3, refused: true }],
  ['all is known', 0.2, [0, 0], { after: 0, refused: true }],
  ['all hang', 0.2, [999, 999, 999], { after: 5, refused: false }],
  ['one hangs', 0.2, [0.1, 999], { after: 5, refused: true }],
  ['the line is slow', 6, [7, 8], { after: 8, refused: true }],
  ['the line is slow, and all hang', 6, [999, 999], { after: 12, refused: false }],
])('a press waits for its looks side by side: %s', async (_case, lag, seconds, expected) => {
  const answered = timed(after(lag, undefined))
  await vi.advanceTimersByTimeAsync(lag * SECOND)
  await answered
  const begin = Date.now()
  const looks = (): Look[] => [
    lookFor(after(seconds[0]!, { tell: 'no' })),
    ...seconds.slice(1).map((time) => ({ news: after(time, undefined) })),
  ]
  const met = vi.fn()
  void refusalAfter(looks).then((refusal) => met({ after: (Date.now() - begin) / SECOND, refused: Boolean(refusal) }))
  await vi.advanceTimersByTimeAsync(60 * SECOND)
  expect(met).toHaveBeenCalledWith(expected)
})

test('a look that fails stops nobody, and what is known counts', async () => {
  const looks = (): Look[] => [{ news: Promise.reject({ errMsg: 'request:fail' }), judge: () => ({ tell: 'old' }) }]
  expect(await refusalAfter(looks)).toEqual({ tell: 'old' })
})
