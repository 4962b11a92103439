import { beforeEach, describe, expect, it, vi } from 'vitest'
import { getPosition } from '@/platform/location'
import { permission } from '@/platform/permissions'
import { pushClientId } from '@/platform/push'
import { registerPush } from '@/platform/pushService'
import { signInProviders, signOutOf } from '@/platform/signIn'
import { removeStorage, setStorage } from '@/platform/storage'
import { cancelAppleLogout, judgeAppPermission, pushInfoToCloud } from './device'
import { checkLocationPermission, getAppLocation, getUserLocation, judgeAppLocation } from './location'

vi.mock('@/platform/location')
vi.mock('@/platform/permissions')
vi.mock('@/platform/push')
vi.mock('@/platform/pushService')
vi.mock('@/platform/signIn')

beforeEach(() => void vi.resetAllMocks())

describe('the location', () => {
  it.each([
    { state: 'authorized', isAllowed: true, mayAsk: true, code: 1 },
    { state: 'not determined', isAllowed: false, mayAsk: true, code: -1 },
    { state: 'denied', isAllowed: false, mayAsk: false, code: -1 },
  ] as const)('$state: the user location never brings up the question', async ({ state, isAllowed, mayAsk, code }) => {
    vi.mocked(permission).mockReturnValue(state)
    vi.mocked(getPosition).mockResolvedValue({ latitude: 22.1, longitude: 113.5, accuracy: 20 })
    expect(judgeAppLocation()).toBe(isAllowed)
    expect(await checkLocationPermission()).toBe(mayAsk)
    expect(await getUserLocation()).toMatchObject({ code })
    expect(getPosition).toHaveBeenCalledTimes(isAllowed ? 1 : 0)
    expect(await getAppLocation('wgs84')).toEqual({
      code: 1,
      data: { latitude: 22.1, longitude: 113.5, accuracy: 20, type: 'wgs84' },
    })
  })

  it('that cannot be had is told, not thrown', async () => {
    vi.mocked(permission).mockReturnValue('authorized')
    vi.mocked(getPosition).mockRejectedValue({ errMsg: 'No position', errCode: 2 })
    expect(await getAppLocation()).toEqual({
      code: -1,
      data: { errMsg: 'No position', errCode: 2, type: 'gcj02' },
    })
    expect(await getUserLocation()).toEqual({ code: -1, latitude: null, longitude: null })
  })
})

it("the camera's permission is the phone's own word", () => {
  vi.mocked(permission).mockReturnValue('not determined')
  expect(judgeAppPermission('cameraAuthorized', true)).toBe('not determined')
  expect(permission).toHaveBeenCalledWith('camera')
})

it('the push service learns the phone number, and its failure disturbs nobody', async () => {
  vi.mocked(pushClientId).mockResolvedValue('cid-1')
  vi.mocked(registerPush).mockRejectedValue(new Error('offline'))
  await pushInfoToCloud('00853', '66881234')
  expect(registerPush).toHaveBeenCalledWith(
    expect.objectContaining({ cid: 'cid-1', aliasAreaCode: '00853', aliasPhone: '66881234' }),
  )
})

it.each([
  ['stays', ['66881234']],
  ['changes the number', ['66885678']],
  ['signs out', []],
])('a phone that gets its push id late: when the passenger %s, the push service learns %j', async (what, told) => {
  vi.useFakeTimers()
  setStorage('userInfo', { id: 1 })
  vi.mocked(registerPush).mockResolvedValue()
  vi.mocked(pushClientId).mockRejectedValueOnce('no service')
  let answer!: (cid: string) => void
  vi.mocked(pushClientId).mockReturnValue(new Promise((resolve) => (answer = resolve)))
  void pushInfoToCloud('00853', '66881234')
  await vi.advanceTimersByTimeAsync(60_000)
  if (what === 'changes the number') void pushInfoToCloud('00853', '66885678')
  if (what === 'signs out') removeStorage('userInfo')
  answer('cid-1')
  await vi.advanceTimersByTimeAsync(0)
  expect(vi.mocked(registerPush).mock.calls.map(([{ aliasPhone }]) => aliasPhone)).toEqual(told)
  vi.useRealTimers()
})

it('signing out of Apple fails where Apple signs nobody in', async () => {
  vi.mocked(signInProviders).mockResolvedValueOnce(['weixin']).mockResolvedValue(['weixin', 'apple'])
  await expect(cancelAppleLogout()).rejects.toThrow()
  expect(signOutOf).not.toHaveBeenCalled()
  await cancelAppleLogout()
  expect(signOutOf).toHaveBeenCalledWith('apple')
})
