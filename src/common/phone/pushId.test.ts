import { beforeEach, expect, it, vi } from 'vitest'
import { pushClientId } from '@/platform/push'

vi.mock('@/platform/push', () => ({ pushClientId: vi.fn() }))

let getCid: () => Promise<string>

beforeEach(async () => {
  vi.resetAllMocks()
  vi.resetModules()
  getCid = (await import('./pushId')).getCid
})

it('takes the id as soon as the push service has one, and keeps it', async () => {
  vi.mocked(pushClientId).mockRejectedValueOnce(new Error('no service')).mockResolvedValue('cid-1')
  expect(await getCid()).toBe('')
  await vi.waitFor(async () => expect(await getCid()).toBe('cid-1'))
  expect(await getCid()).toBe('cid-1')
  expect(pushClientId).toHaveBeenCalledTimes(2)
})

it.each(['from the start', 'after a failure'])(
  'a push service that is silent %s delays only the first request',
  async (when) => {
    vi.useFakeTimers()
    if (when === 'after a failure') {
      vi.mocked(pushClientId).mockRejectedValueOnce(new Error('no service'))
      await getCid()
    }
    let answer!: (cid: string) => void
    vi.mocked(pushClientId).mockReturnValue(new Promise((resolve) => (answer = resolve)))
    const first = getCid()
    if (when === 'from the start') await vi.advanceTimersByTimeAsync(1000)
    expect(await first).toBe('')
    expect(await getCid()).toBe('')
    answer('cid-2')
    await vi.advanceTimersByTimeAsync(0)
    expect(await getCid()).toBe('cid-2')
    const { getStorage } = await import('@/platform/storage')
    expect(getStorage('quvano_cid')).toBe('cid-2')
    vi.useRealTimers()
  },
)
