import { beforeEach, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { wait } from '@/common/time/wait'
import { phoneFetch } from '@/platform/network'
import { showToast } from '@/shell/toast'
import { lookAgain } from './lookAgain'

vi.mock('@/platform/network', () => ({ phoneFetch: vi.fn() }))
vi.mock('@/shell/toast', () => ({ showToast: vi.fn() }))

const answerAfter = (milliseconds: number, answer: object = { code: 200 }) =>
  vi.mocked(phoneFetch).mockImplementation(() => wait(milliseconds).then(() => Response.json(answer)))

beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

it.each([
  { line: 'a quick line', before: 100, look: 100, answer: { code: 200 }, found: { code: 200 }, waits: 100 },
  { line: 'a line that hangs', before: 100, look: 60_000, answer: { code: 200 }, found: undefined, waits: 2000 },
  { line: 'a back end that refuses', before: 100, look: 100, answer: { code: 500 }, found: undefined, waits: 100 },
  { line: 'a slow line', before: 5000, look: 5000, answer: { code: 200 }, found: undefined, waits: 0 },
])('on $line the press waits $waits ms, and hears of no failure', async ({ before, look, answer, found, waits }) => {
  answerAfter(before)
  const earlier = request({ url: '/app/earlier' })
  await vi.advanceTimersByTimeAsync(before)
  await earlier

  answerAfter(look, answer)
  const begin = performance.now()
  const looking = lookAgain(() => request({ url: '/app/look' })).then((now) => [now, performance.now() - begin])
  await vi.advanceTimersByTimeAsync(waits)
  expect(await looking).toEqual([found, waits])
  expect(showToast).not.toHaveBeenCalled()
})
