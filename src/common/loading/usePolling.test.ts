import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { phoneFetch } from '@/platform/network'
import { hideLoading, loading, showLoading } from '@/shell/loading'
import { showToast } from '@/shell/toast'
import { inPage } from '../../../tests/in-page'
import { type Ask, usePolling } from './usePolling'

vi.mock('@/platform/network', () => ({ phoneFetch: vi.fn() }))
vi.mock('@/shell/toast')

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

  it('gives up a try that takes too long or was started anew; its late answer changes nothing', async () => {
    const delays = [0, 0, 30_000, 3000, 0]
    const taken: number[] = []
    let count = 0
    async function step(ask: Ask) {
      const mine = ++count
      await ask(() => after(delays[mine - 1]!))
      taken.push(mine)
      return mine < 5
    }
    const { result } = inPage(() => usePolling(step, { interval: 2000 }))
    result.start()
    await vi.advanceTimersByTimeAsync(17_000)
    expect(count).toBe(4)
    result.start()
    await vi.advanceTimersByTimeAsync(60_000)
    expect(taken).toEqual([1, 2, 5])
  })

  it('says once that it keeps failing, and leaves the loading indicator alone', async () => {
    vi.mocked(phoneFetch).mockRejectedValue(new TypeError('offline'))
    const { result } = inPage(() => usePolling((ask) => ask(() => request({ url: '/app/order' })), { interval: 1000 }))
    showLoading()
    result.start()
    await vi.advanceTimersByTimeAsync(10_000)
    expect(vi.mocked(phoneFetch).mock.calls.length).toBeGreaterThan(3)
    expect(showToast).toHaveBeenCalledOnce()
    expect(loading.value).not.toBeNull()
    hideLoading()
  })

  it('goes on behind another page where the page asks, until it is closed', async () => {
    const ask = vi.fn(async () => {})
    const { result, page } = inPage(() => usePolling(ask, { interval: 1000, whileHidden: true }))
    result.start()
    page.hide()
    await vi.advanceTimersByTimeAsync(2500)
    page.close()
    result.start()
    await vi.advanceTimersByTimeAsync(5000)
    expect(ask).toHaveBeenCalledTimes(3)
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
    await vi.advanceTimersByTimeAsync(999)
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
