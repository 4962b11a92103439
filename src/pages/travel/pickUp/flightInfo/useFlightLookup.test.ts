import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { sysAppPlatformWithdrawal } from '@/common/api/notice'
import { queryFlightInfo } from '@/common/api/taxi'
import { inPage } from '../../../../../tests/in-page'
import { useFlightLookup } from './useFlightLookup'

vi.mock('@/common/api/notice')
vi.mock('@/common/api/taxi')
vi.mock('@/common/api/config')

test('a flight is looked for after 10 s, though nothing tells of the days', async () => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  vi.mocked(sysAppPlatformWithdrawal).mockReturnValue(new Promise(() => {}))
  const { result } = inPage(useFlightLookup)
  result.search.value = 'NX619'
  void result.query()
  await vi.advanceTimersByTimeAsync(9990)
  expect(queryFlightInfo).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(10)
  expect(queryFlightInfo).toHaveBeenCalled()
  vi.useRealTimers()
})
