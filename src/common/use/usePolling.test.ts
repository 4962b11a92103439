import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { inPage } from '../../../tests/in-page'
import { usePolling } from './usePolling'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const after = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

describe('polling', () => {
  it('counts the interval from the answer, so that slow answers never overlap', async () => {
    const ask = vi.fn(() => after(5000))
    const { result } = inPage(() => usePolling(ask, { interval: 1000 }))
    result.start()
    await vi.advanceTimersByTimeAsync(5999)
    expect(ask).toHaveBeenCalledTimes(1)
    await vi.advanceTimersByTimeAsync(1)
    expect(ask).toHaveBeenCalledTimes(2)
  })

  it('waits for the question on its way when it is started anew, and then asks at once', async () => {
    const ask = vi.fn(async () => (await after(3000), ask.mock.calls.length > 1))
    const { result, page } = inPage(() => usePolling(ask, { interval: 10_000 }))
    result.start()
    await vi.advanceTimersByTimeAsync(1000)
    page.hide()
    page.show()
    result.start()
    await vi.advanceTimersByTimeAsync(1999)
    expect(ask).toHaveBeenCalledTimes(1)
    await vi.advanceTimersByTimeAsync(1)
    expect(ask).toHaveBeenCalledTimes(2)
    expect(result.isPolling.value).toBe(true)
  })

  it('counts its questions from each start, which may be a late one', async () => {
    const ask = vi.fn(async () => {})
    const { result } = inPage(() => usePolling(ask, { interval: (asked) => (asked < 3 ? 1000 : 5000) }))
    result.start()
    await vi.advanceTimersByTimeAsync(6999)
    expect(ask).toHaveBeenCalledTimes(3)
    ask.mockImplementation(async () => void (await after(100)))
    await vi.advanceTimersByTimeAsync(1)
    result.start({ isLater: true })
    await vi.advanceTimersByTimeAsync(1099)
    expect(ask).toHaveBeenCalledTimes(4)
    await vi.advanceTimersByTimeAsync(1)
    expect(ask).toHaveBeenCalledTimes(5)
  })

  it.each([
    { name: 'a hidden page', end: 'hide' },
    { name: 'a closed page', end: 'close' },
  ] as const)('asks nothing more on $name', async ({ end }) => {
    const ask = vi.fn(async () => {})
    const { result, page } = inPage(() => usePolling(ask, { interval: 1000 }))
    result.start()
    await vi.advanceTimersByTimeAsync(1500)
    page[end]()
    result.start()
    await vi.advanceTimersByTimeAsync(60_000)
    expect(ask).toHaveBeenCalledTimes(2)
    expect(result.isPolling.value).toBe(false)
  })

  it.each([
    { answer: 'false', ask: async () => false, stopsOnFailure: false, asked: 1 },
    { answer: 'a failure that ends it', ask: () => Promise.reject({ code: 500 }), stopsOnFailure: true, asked: 1 },
    { answer: 'a failure that does not', ask: () => Promise.reject({ code: 500 }), stopsOnFailure: false, asked: 4 },
  ])('after $answer asks $asked times in three intervals', async ({ ask, stopsOnFailure, asked }) => {
    const spy = vi.fn(ask)
    const { result } = inPage(() => usePolling(spy, { interval: 1000, stopsOnFailure }))
    result.start()
    await vi.advanceTimersByTimeAsync(3500)
    expect(spy).toHaveBeenCalledTimes(asked)
    expect(result.isPolling.value).toBe(asked > 1)
  })
})
