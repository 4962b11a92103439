import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { upToDate } from './upToDate'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a step asks again only for what is older than a minute', async () => {
  const question = vi.fn(async () => 'answer')
  const { ask, news } = upToDate(question)
  await ask()
  for (const [seconds, questions] of [
    [50, 1],
    [15, 2],
  ] as const) {
    await vi.advanceTimersByTimeAsync(seconds * 1000)
    expect(await news()).toBe('answer')
    expect(question).toHaveBeenCalledTimes(questions)
  }
})
