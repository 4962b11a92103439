/*
 * Runs `setTokenToLogin` against a faked host app, which hands out the token T2, and a faked
 * `request`, which plays the back end. Each case begins with another driver's token and record in
 * storage and ends by comparing storage and store. The clock is faked, so waits and retries pass
 * at once, but promises that depend on them settle only while a test advances it.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { wait } from '@/common/time/wait'
import { getStorage, setStorage } from '@/platform/storage'
import { useStore } from '@/store'
import { setTokenToLogin } from './driverApp'

// Only `request` is replaced. The module's other exports stay real, since `driverOf` needs the
// true `isUnanswered` to decide whether to try again.
vi.mock('@/common/request', async (original) => ({ ...(await original<object>()), request: vi.fn() }))

const EARLIER = { id: 1, phone: '66881234' }
const DRIVER = { id: 2, phone: '66885678' }
const LOST = { errMsg: 'request:fail' }

beforeEach(() => {
  // Also drops queued answers that the test before didn't use up, such as the rest of the 20 lost
  // ones.
  vi.resetAllMocks()
  vi.useFakeTimers()
  window.quvanoUni = {
    getEnv: (answer) => answer({ app: true }),
    postMessage: () => window.getAppToken!({ code: 200, data: { token: 'T2' } }),
  }
})
afterEach(() => {
  delete window.quvanoUni
  vi.useRealTimers()
})

// With 12 s per answer, the first try is given up after 5 s and the second begins after the pause,
// at about 6 s. Its answer comes at about 18 s, inside the 20 s that the test lets pass. A refusal
// with code 401 is an answer, so there is no second try.
it.each([
  { name: 'comes', answers: [DRIVER], tries: 1, isSignedIn: true },
  { name: 'is lost at first', answers: [LOST, DRIVER], tries: 2, isSignedIn: true },
  { name: 'hangs at first', answers: [null, DRIVER], tries: 2, isSignedIn: true },
  { name: 'takes 12 s each time', answers: [DRIVER, DRIVER], delay: 12_000, tries: 2, isSignedIn: true },
  { name: 'never comes', answers: Array(20).fill(LOST), isSignedIn: false },
  { name: 'is refused', answers: [{ code: 401 }], tries: 1, isSignedIn: false },
  { name: 'is empty', answers: Array(20).fill({}), isSignedIn: false },
])(
  'a driver whose record $name: signed in $isSignedIn, never as the last one',
  async ({ answers, delay = 0, tries, isSignedIn }) => {
    setStorage('token', 'T1')
    setStorage('userInfo', EARLIER)
    setActivePinia(createPinia())
    for (const answer of answers)
      vi.mocked(request).mockImplementationOnce(async () => {
        // `null` plays a request that never settles. It must be sorted out first, since `in`
        // throws on `null`.
        if (!answer) return new Promise(() => {})
        if (answer === LOST || 'code' in answer) throw answer
        await wait(delay)
        return { code: 200, data: answer }
      })
    const isOver = vi.fn()
    // Not awaited here, because it can only end while the clock is moved below.
    void setTokenToLogin({ channelId: 'driverQvs' }).then(isOver)
    await vi.advanceTimersByTimeAsync(20_000)
    expect(isOver).toHaveBeenCalled()
    // T1 and the earlier record must be gone in every case, also when nobody is signed in
    // afterwards.
    expect([getStorage('token'), getStorage('userInfo'), useStore().isLogin]).toEqual(
      isSignedIn ? ['T2', DRIVER, true] : [undefined, undefined, false],
    )
    if (tries) expect(request).toHaveBeenCalledTimes(tries)
    // The record must be asked for with the new token, which isn't in storage yet at that time.
    expect(vi.mocked(request).mock.lastCall![0].header).toEqual({ Authorization: 'T2' })
  },
)

it('the driver who is signed in already stays so, without another question', async () => {
  // The stored token equals the one that the host app gives, so the function returns before it
  // signs anyone out.
  setStorage('token', 'T2')
  setStorage('userInfo', DRIVER)
  setActivePinia(createPinia())
  const signedIn = setTokenToLogin({ channelId: 'driverQvs' })
  await vi.advanceTimersByTimeAsync(200)
  await signedIn
  expect(getStorage('token')).toBe('T2')
  expect(request).not.toHaveBeenCalled()
})
