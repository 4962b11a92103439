import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { inPage } from '../../../tests/in-page'
import { useCountdown } from './useCountdown'

const NOON = new Date('2025-06-01T12:00:00.300').getTime()

beforeEach(() => void vi.useFakeTimers({ now: NOON }))
afterEach(() => void vi.useRealTimers())

function countdown(seconds: number) {
  const onEnd = vi.fn()
  const page = inPage(() => useCountdown(() => NOON + seconds * 1000, onEnd))
  return { ...page, onEnd, left: () => page.result.left.value.countdown }
}

describe('a countdown', () => {
  it('changes with each second from its start, in the middle of one of the clock too, and ends once', async () => {
    const { result, onEnd, left } = countdown(3601)
    result.start()
    expect(left()).toBe('01:00:01')
    await vi.advanceTimersByTimeAsync(999)
    expect(left()).toBe('01:00:01')
    await vi.advanceTimersByTimeAsync(1)
    expect(left()).toBe('01:00:00')
    await vi.advanceTimersByTimeAsync(3_599_999)
    expect([left(), onEnd.mock.calls.length]).toEqual(['00:00:01', 0])
    await vi.advanceTimersByTimeAsync(5000)
    expect([left(), onEnd.mock.calls.length]).toEqual(['00:00:00', 1])
  })

  it('follows the clock over a sleep of the phone', async () => {
    const { result, left } = countdown(600)
    result.start()
    vi.setSystemTime(NOON + 300_000)
    await vi.advanceTimersToNextTimerAsync()
    expect(left()).toBe('00:04:59')
  })

  it('that runs out on a covered page tells its end when the page shows again', async () => {
    const { result, page, onEnd, left } = countdown(10)
    result.start()
    page.hide()
    await vi.advanceTimersByTimeAsync(60_000)
    expect(onEnd).not.toHaveBeenCalled()
    page.show()
    expect([left(), onEnd.mock.calls.length]).toEqual(['00:00:00', 1])
  })

  it('whose end starts it anew, though it has passed, leaves time in between', async () => {
    const { result, onEnd } = countdown(0)
    onEnd.mockImplementation(result.start)
    result.start()
    await vi.advanceTimersByTimeAsync(3500)
    expect(onEnd).toHaveBeenCalledTimes(3)
  })
})
