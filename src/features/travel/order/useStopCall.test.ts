import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { inPage } from '../../../../tests/in-page'
import { useStopCall } from './useStopCall'

const MINUTE = 60_000
const record = { withdrawalBeginTime: '', withdrawalEndTime: '', promptType: '', promptContent: 'Typhoon' }
const stop = {
  ...record,
  bizWithdrawalFlag: '1',
  bizWithdrawalBeginTime: '2026-03-20 09:10:00',
  bizWithdrawalEndTime: '2026-03-20 09:20:00',
}

beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-03-20T09:00:00') }))
afterEach(() => void vi.useRealTimers())

test('calls stop and go on by themselves at the times of the notice', () => {
  const { result, close } = inPage(useStopCall)
  result.stopCalls(stop)
  expect([result.isStopCall.value, result.stopRealService.value]).toEqual([false, 'Typhoon'])
  vi.advanceTimersByTime(10 * MINUTE)
  expect(result.isStopCall.value).toBe(true)
  vi.advanceTimersByTime(10 * MINUTE + 1000)
  expect(result.isStopCall.value).toBe(false)
  close()
})

test('a stop that ended while the page was covered is over when it shows', () => {
  const { result, page, close } = inPage(useStopCall)
  vi.setSystemTime(new Date('2026-03-20T09:15:00'))
  result.stopCalls(stop)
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
])('%s calls go on', (_case, notice) => {
  vi.setSystemTime(new Date('2026-03-20T09:15:00'))
  const { result, close } = inPage(useStopCall)
  result.stopCalls(notice)
  expect(result.isStopCall.value).toBe(false)
  close()
})
