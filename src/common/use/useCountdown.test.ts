import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { inPage } from '../../../tests/in-page'
import { useCountdown } from './useCountdown'

const NOON = new Date('2025-06-01T12:00:00')

beforeEach(() => void vi.useFakeTimers({ now: NOON }))
afterEach(() => void vi.useRealTimers())

function countdown(seconds: number) {
  const deadline = NOON.getTime() + seconds * 1000
  const onEnd = vi.fn()
  const page = inPage(() => useCountdown(() => Math.max(0, Math.ceil((deadline - Date.now()) / 1000)), onEnd))
  return { ...page, onEnd }
}

describe('a countdown', () => {
  it('ticks each second and ends once', async () => {
    const { result, onEnd } = countdown(3)
    result.start()
    const seen: number[] = []
    for (let second = 0; second < 5; second++) {
      seen.push(result.left.value)
      await vi.advanceTimersByTimeAsync(1000)
    }
    expect(seen).toEqual([3, 3, 2, 1, 0])
    expect(onEnd).toHaveBeenCalledOnce()
  })

  it('follows the clock over a sleep of the phone', async () => {
    const { result } = countdown(600)
    result.start()
    vi.setSystemTime(NOON.getTime() + 300_000)
    await vi.advanceTimersToNextTimerAsync()
    expect(result.left.value).toBe(299)
  })

  it('that runs out on a covered page tells its end when the page shows again', async () => {
    const { result, page, onEnd } = countdown(10)
    result.start()
    page.hide()
    await vi.advanceTimersByTimeAsync(60_000)
    expect(onEnd).not.toHaveBeenCalled()
    page.show()
    expect(onEnd).toHaveBeenCalledOnce()
    expect(result.left.value).toBe(0)
  })
})
