import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { queryGroupUser } from '@/common/api/taxi'
import { timed } from '@/common/slowLine'
import { setStorage } from '@/platform/storage'
import { useStore } from '@/store'
import { inPage } from '../../../../tests/in-page'
import { refusalAfter } from './looks'
import { useGroupAccount } from './useGroupAccount'

vi.mock('@/common/api/taxi', () => ({ queryGroupUser: vi.fn() }))

const SECOND = 1000
const company = { isGroupUser: 1, enableGroupCall: 1, isRich: 1 }
const none = { isGroupUser: 0, enableGroupCall: 0, isRich: 0 }

beforeEach(() => {
  vi.useFakeTimers()
  setStorage('token', 'A')
  setActivePinia(createPinia())
})
afterEach(() => void vi.useRealTimers())

const CHANGED = 'booking.order.accountChanged'
const UNREAD = 'booking.order.accountUnread'
const [PRIVATE, MONTHLY] = [0, 1]

/** The account is known after so many seconds. The first press comes after one second, and its checks take another. */
test.each([
  ['is in sight', { kept: '', account: company, after: 0 }, [MONTHLY, MONTHLY]],
  ['comes while the press waits', { kept: '', account: company, after: 5 }, [CHANGED, MONTHLY]],
  ['was in sight before a reload', { kept: '1', account: company, after: 5 }, [MONTHLY, MONTHLY]],
  ['was waved away before a reload', { kept: '0', account: company, after: 5 }, [PRIVATE, PRIVATE]],
  ['has ended since', { kept: '1', account: none, after: 0 }, [CHANGED, PRIVATE]],
  ['comes too late', { kept: '', account: company, after: 11.5 }, [PRIVATE, MONTHLY]],
  ['never comes', { kept: '', account: company, after: 999 }, [PRIVATE, PRIVATE]],
  ['comes after the ride was told to be a personal one', { kept: '1', account: company, after: 12 }, [UNREAD, PRIVATE]],
  ['never comes, though it was chosen', { kept: '1', account: company, after: 999 }, [UNREAD, PRIVATE]],
])('a company’s account that %s', async (_, { kept, account, after }, outcomes) => {
  const answer = { code: 200, data: account } as Awaited<ReturnType<typeof queryGroupUser>>
  vi.mocked(queryGroupUser).mockImplementation(
    () => new Promise((resolve) => void setTimeout(resolve, after * SECOND, answer)),
  )
  const { result } = inPage(() => useGroupAccount(kept || undefined, async () => ({ isEnableGroupCall: '1' })))
  const check = () =>
    refusalAfter(() => [result.look(), { news: new Promise((resolve) => void setTimeout(resolve, SECOND)) }])
  await vi.advanceTimersByTimeAsync(SECOND)
  const met: unknown[] = []
  for (let press = 0; press < outcomes.length; press++) {
    void check().then((refusal) => met.push(refusal?.tip ?? result.group.order))
    await vi.advanceTimersByTimeAsync(12 * SECOND)
  }
  expect(met).toEqual(outcomes)
})

/** The seconds until the question of the opening is answered, or until it fails. The press comes after one second. */
test.each([
  ['fails at once', { failsAfter: 0 }, 0],
  ['fails during the press', { failsAfter: 3 }, 2],
  ['is never answered', { answeredAfter: 999 }, 5],
  ['is answered late', { answeredAfter: 7 }, 5],
])('a press asks again for the account if the first question %s', async (_, first, wait) => {
  const answer = { code: 200, data: company } as Awaited<ReturnType<typeof queryGroupUser>>
  const { failsAfter, answeredAfter = 0 } = { failsAfter: undefined, answeredAfter: undefined, ...first }
  vi.mocked(queryGroupUser)
    .mockReturnValueOnce(
      new Promise((resolve, reject) => {
        if (failsAfter === undefined) setTimeout(resolve, answeredAfter * SECOND, answer)
        else setTimeout(reject, failsAfter * SECOND, { errMsg: 'request:fail' })
      }),
    )
    .mockResolvedValueOnce(answer)
  const { result } = inPage(() => useGroupAccount(undefined, async () => ({ isEnableGroupCall: '1' })))
  await vi.advanceTimersByTimeAsync(SECOND)
  const met = vi.fn()
  // Another answer comes at once, so the line isn't slow.
  void refusalAfter(() => [result.look(), { news: timed(Promise.resolve()) }]).then(met)
  await vi.advanceTimersByTimeAsync(wait * SECOND)
  expect(met).toHaveBeenCalledWith({ tip: CHANGED })
  // A late answer doesn't undo the passenger's choice.
  result.group.order = PRIVATE
  await vi.advanceTimersByTimeAsync(20 * SECOND)
  expect(result.group.order).toBe(PRIVATE)
})

test('an answer without data is an answer too, so no press asks again', async () => {
  vi.mocked(queryGroupUser)
    .mockClear()
    .mockResolvedValue({ code: 200, data: null } as unknown as Awaited<ReturnType<typeof queryGroupUser>>)
  const { result } = inPage(() => useGroupAccount(undefined, async () => ({ isEnableGroupCall: '1' })))
  await vi.advanceTimersByTimeAsync(0)
  expect(await refusalAfter(() => [result.look()])).toBeUndefined()
  expect(queryGroupUser).toHaveBeenCalledOnce()
})

test('a guest who signs in has the company’s account, though the configuration hung before', async () => {
  setStorage('token', '')
  setActivePinia(createPinia())
  vi.mocked(queryGroupUser).mockResolvedValue({ code: 200, data: company } as Awaited<
    ReturnType<typeof queryGroupUser>
  >)
  const configurations = [new Promise<never>(() => {}), Promise.resolve({ isEnableGroupCall: '1' })]
  const { result } = inPage(() => useGroupAccount(undefined, () => configurations.shift()!))
  setStorage('token', 'A')
  useStore().updateLogin(true)
  await vi.advanceTimersByTimeAsync(0)
  expect(result.group).toMatchObject({ show: true, order: MONTHLY })
})
