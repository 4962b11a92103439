import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { canReadNotificationPermission, permission } from '@/platform/permissions'
import { useStore } from '@/store'
import { checkUpdateNotificationPermission, launchCheck, onRemindTriggered } from './notification'

vi.mock('@/common/request', () => ({ request: vi.fn(), inBackground: (_: unknown, call: () => unknown) => call() }))
vi.mock('@/platform/permissions')

const phone = (isAllowed: boolean, isReadable = true) => {
  vi.mocked(permission).mockReturnValue(isAllowed ? 'authorized' : 'denied')
  vi.mocked(canReadNotificationPermission).mockReturnValue(isReadable)
}
const reported = () => Object.values(vi.mocked(request).mock.lastCall![0].body!)

beforeEach(() => {
  vi.resetAllMocks()
  vi.mocked(request).mockResolvedValue({})
  setActivePinia(createPinia())
  phone(false)
})

describe('notification settings', () => {
  it("follow the phone's permission but keep the passenger's own choice about benefits", async () => {
    const show = async (isAllowed: boolean) => {
      phone(isAllowed)
      await checkUpdateNotificationPermission()
      return reported()
    }
    expect(await show(true)).toEqual([1, 1, 1])
    useStore().updateNotificationStatus({
      notificationEnabled: true,
      travelServiceNotification: true,
      rightsInterestsNotification: false,
    })
    setActivePinia(createPinia())
    expect(await show(true)).toEqual([1, 1, 0])
    expect(await show(false)).toEqual([0, 0, 0])
    expect(await show(true)).toEqual([1, 1, 1])
  })
})

describe('the reminder', () => {
  const remind = (triggerCount: number | string | undefined, enableFeature = true) =>
    useStore().updateNotificationConfig({ enableFeature, triggerCount })

  it('shows at the tenth check, and after it was closed not again that day', async () => {
    remind('10')
    const decisions: boolean[] = []
    for (let check = 1; check <= 10; check++) decisions.push((await launchCheck()).shouldShow)
    expect(decisions.indexOf(true)).toBe(9)
    onRemindTriggered()
    remind(1)
    expect(await launchCheck()).toMatchObject({ shouldShow: false, count: 1, reason: '未达到触发条件' })
    vi.useFakeTimers({ now: Date.now() + 86_400_000 })
    expect(await launchCheck()).toMatchObject({ shouldShow: true, count: 2, reason: '达到触发条件' })
    vi.useRealTimers()
  })

  it('never shows where the permission can’t be read, and so never was', async () => {
    remind(1)
    phone(false, false)
    expect(await launchCheck()).toMatchObject({ shouldShow: false })
  })

  it.each([
    { name: 'the feature is off', prepare: () => remind(1, false), reason: '功能已禁用' },
    { name: 'the phone tells nothing', prepare: () => (remind(1), phone(true, false)), reason: '检测失败' },
    { name: 'notifications are allowed', prepare: () => (remind(1), phone(true)), reason: '权限已开启' },
    { name: 'the count is no number', prepare: () => remind(undefined), reason: '未达到触发条件' },
  ])('never shows when $name', async ({ prepare, reason }) => {
    prepare()
    await checkUpdateNotificationPermission()
    expect(await launchCheck()).toMatchObject({ shouldShow: false, reason })
  })
})
