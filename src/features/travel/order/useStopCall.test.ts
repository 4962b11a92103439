import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type PlatformWithdrawal, sysAppPlatformWithdrawal } from '@/common/api/notice'
import { inPage } from '../../../../tests/in-page'
import { useStopCall } from './useStopCall'

vi.mock('@/common/api/notice', () => ({ sysAppPlatformWithdrawal: vi.fn() }))

const MINUTE = 60_000
const record = { withdrawalBeginTime: '', withdrawalEndTime: '', promptType: '', promptContent: 'Typhoon' }
const stop = {
  ...record,
  bizWithdrawalFlag: '1',
  bizWithdrawalBeginTime: '2026-03-20 09:10:00',
  bizWithdrawalEndTime: '2026-03-20 09:20:00',
}

const answerWith = (data: PlatformWithdrawal | null) =>
  vi.mocked(sysAppPlatformWithdrawal).mockResolvedValueOnce({ code: 200, data })

/** A page that has asked for the stop. */
async function pageWith(notice: PlatformWithdrawal | null) {
  const opened = inPage(useStopCall)
  answerWith(notice)
  await opened.result.ask()
  return opened
}

beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-03-20T09:00:00') }))
afterEach(() => void vi.useRealTimers())

test('calls stop and go on by themselves at the times of the notice', async () => {
  const { result, close } = await pageWith(stop)
  expect([result.isStopCall.value, result.stopRealService.value]).toEqual([false, 'Typhoon'])
  vi.advanceTimersByTime(10 * MINUTE)
  expect(result.isStopCall.value).toBe(true)
  vi.advanceTimersByTime(10 * MINUTE + 1000)
  expect(result.isStopCall.value).toBe(false)
  close()
})

test('a stop that ended while the page was covered is over when it shows', async () => {
  vi.setSystemTime(new Date('2026-03-20T09:15:00'))
  const { result, page, close } = await pageWith(stop)
  expect(result.isStopCall.value).toBe(true)
  page.hide()
  expect(vi.getTimerCount()).toBe(0)
  vi.setSystemTime(new Date('2026-03-20T10:00:00'))
  page.show()
  expect(result.isStopCall.value).toBe(false)
  close()
})

test.each([
  ['without the flag', { ...stop, bizWithdrawalFlag: 0 }],
  ['without times', { ...record, bizWithdrawalFlag: 1 }],
  ['without a notice', null],
])('%s calls go on', async (_case, notice) => {
  vi.setSystemTime(new Date('2026-03-20T09:15:00'))
  const { result, close } = await pageWith(notice)
  expect(result.isStopCall.value).toBe(false)
  close()
})

test('the newest answer counts, and a failure changes nothing', async () => {
  vi.setSystemTime(new Date('2026-03-20T09:15:00'))
  const { result, close } = await pageWith(null)
  let answerLate!: (answer: { code: number; data: null }) => void
  vi.mocked(sysAppPlatformWithdrawal).mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)))
  const older = result.ask()
  answerWith(stop)
  await result.ask()
  answerLate({ code: 200, data: null })
  await older
  expect(result.isStopCall.value).toBe(true)
  vi.mocked(sysAppPlatformWithdrawal).mockRejectedValueOnce({ errMsg: 'request:fail' })
  await expect(result.ask()).rejects.toBeDefined()
  expect(result.isStopCall.value).toBe(true)
  answerWith(null)
  await result.ask()
  expect(result.isStopCall.value).toBe(false)
  close()
})
