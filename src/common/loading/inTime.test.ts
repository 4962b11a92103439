import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { wait } from '@/common/time/wait'
import { phoneFetch } from '@/platform/network'
import { showToast } from '@/shell/toast'
import { inTime } from './inTime'

vi.mock('@/platform/network', () => ({ phoneFetch: vi.fn() }))
vi.mock('@/shell/toast', () => ({ showToast: vi.fn() }))

const askTwo = () => Promise.all([request({ url: '/app/full' }), request({ url: '/app/alternates' })])

beforeEach(async () => {
  vi.useFakeTimers()
  // After a quick answer the line no longer counts as slow.
  vi.mocked(phoneFetch).mockResolvedValueOnce(Response.json({ code: 200 }))
  await request({ url: '/app/quick' })
  vi.clearAllMocks()
  vi.mocked(phoneFetch).mockReturnValue(new Promise(() => {}))
})
afterEach(() => vi.useRealTimers())

it.each([
  { name: 'tells once', options: {}, after: 10_000, toasts: 1 },
  { name: 'says nothing where the step goes on', options: { patience: 3000, isQuiet: true }, after: 3000, toasts: 0 },
])('ends its requests when the answer is late, and $name', async ({ options, after, toasts }) => {
  const outcome = vi.fn()
  inTime(askTwo, options).catch(outcome)
  await vi.advanceTimersByTimeAsync(after - 1)
  expect(outcome).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(outcome).toHaveBeenCalledWith({ errMsg: 'request:fail timeout' })
  expect(vi.mocked(phoneFetch).mock.calls.map(([, sent]) => sent?.signal?.aborted)).toEqual([true, true])
  expect(showToast).toHaveBeenCalledTimes(toasts)
})

it('waits on when another answer shows meanwhile that the line is slow', async () => {
  vi.mocked(phoneFetch).mockImplementation(() => wait(12_000).then(() => Response.json({ code: 200 })))
  void request({ url: '/app/start' })
  await vi.advanceTimersByTimeAsync(5000)
  const answer = inTime(() => request({ url: '/app/step' }))
  await vi.advanceTimersByTimeAsync(12_000)
  expect(await answer).toEqual({ code: 200 })
})

it('doesn’t wait longer because another call hangs too', async () => {
  const outcomes = [vi.fn(), vi.fn()]
  void inTime(() => request({ url: '/app/first' })).catch(outcomes[0])
  await vi.advanceTimersByTimeAsync(1000)
  void inTime(() => request({ url: '/app/step' })).catch(outcomes[1])
  await vi.advanceTimersByTimeAsync(10_000)
  for (const outcome of outcomes) expect(outcome).toHaveBeenCalled()
})
