import { beforeEach, expect, it, vi } from 'vitest'
import { pushClientId } from '@/platform/push'

vi.mock('@/platform/push', () => ({ pushClientId: vi.fn() }))

let getCid: () => Promise<string>

beforeEach(async () => {
  vi.resetAllMocks()
  vi.resetModules()
  getCid = (await import('./pushId')).getCid
})

it('asks the push service until it gives an id, then keeps it', async () => {
  vi.mocked(pushClientId).mockRejectedValueOnce(new Error('no service')).mockResolvedValueOnce('cid-1')
  expect(await getCid()).toBe('')
  expect(await getCid()).toBe('cid-1')
  expect(await getCid()).toBe('cid-1')
  expect(pushClientId).toHaveBeenCalledTimes(2)
})

it('does not wait long for a silent push service, and only once', async () => {
  vi.useFakeTimers()
  let answer!: (cid: string) => void
  vi.mocked(pushClientId).mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const first = getCid()
  await vi.advanceTimersByTimeAsync(1000)
  expect(await first).toBe('')
  expect(await getCid()).toBe('')
  answer('cid-2')
  await vi.advanceTimersByTimeAsync(0)
  expect(await getCid()).toBe('cid-2')
  const { getStorage } = await import('@/platform/storage')
  expect(getStorage('quvano_cid')).toBe('cid-2')
  vi.useRealTimers()
})
