import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sysAppPlatformWithdrawal } from '@/common/api/notice'
import { timed } from '@/common/slowLine'
import { TAB } from '@/features/ride/kinds'
import { inPage } from '../../../../tests/in-page'
import { type Look, lookFor, refusalAfter } from './looks'
import { useBookingStop } from './useBookingStop'

vi.mock('@/common/api/notice', () => ({ sysAppPlatformWithdrawal: vi.fn() }))

const SECOND = 1000
const after = <Answer>(seconds: number, answer: Answer) =>
  new Promise<Answer>((resolve) => void setTimeout(resolve, seconds * SECOND, answer))

/** Lets an answer come after so many seconds, by which the app knows how slow the line is. */
async function haveLine(lag: number) {
  const answered = timed(after(lag, undefined))
  await vi.advanceTimersByTimeAsync(lag * SECOND)
  await answered
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** The seconds that the last answer before the press took, and those of each look's answers. The first look refuses. */
test.each([
  ['all are quick', 0.2, [[0.1], [0.3], [0.2]], { after: 0.3, refused: true }],
  ['all is known', 0.2, [[0], [0]], { after: 0, refused: true }],
  ['all hang', 0.2, [[999], [999], [999]], { after: 10, refused: false }],
  ['one hangs', 0.2, [[0.1], [999]], { after: 10, refused: true }],
  ['the line is slow', 6, [[7], [8]], { after: 8, refused: true }],
  ['the line is slow, and all hang', 6, [[999], [999]], { after: 24, refused: false }],
  ['the line has just turned slow, and one look needs two answers', 0.2, [[9, 9], [9]], { after: 18, refused: true }],
])('a press waits for its looks side by side: %s', async (_case, lag, seconds, expected) => {
  await haveLine(lag)
  const begin = Date.now()
  async function answers(times: number[]) {
    for (const time of times) await timed(after(time, undefined))
    return { tell: 'no' }
  }
  const looks = (): Look[] => [
    lookFor(answers(seconds[0]!)),
    ...seconds.slice(1).map((times) => ({ news: answers(times) })),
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

test('a stop refuses although its first answer was lost', async () => {
  await haveLine(0.2)
  const [bizWithdrawalBeginTime, bizWithdrawalEndTime] = ['2020-01-01 00:00:00', '2999-01-01 00:00:00']
  const data = { promptContent: '暫停服務', bizWithdrawalFlag: 1, bizWithdrawalBeginTime, bizWithdrawalEndTime }
  vi.mocked(sysAppPlatformWithdrawal)
    .mockReturnValueOnce(new Promise(() => {}))
    .mockResolvedValue({ data } as never)
  const { result } = inPage(() => useBookingStop(TAB.now, vi.fn()))
  const met = vi.fn()
  // Another answer comes at once, so the line isn't slow.
  void refusalAfter(() => [result.look(''), { news: timed(Promise.resolve()) }]).then(met)
  await vi.advanceTimersByTimeAsync(6 * SECOND)
  expect(met).toHaveBeenCalledWith({ notice: '暫停服務' })
})
