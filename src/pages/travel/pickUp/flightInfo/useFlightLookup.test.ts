import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sysAppPlatformWithdrawal } from '@/common/api/notice'
import { queryFlightInfo } from '@/common/api/taxi'
import { inPage } from '../../../../../tests/in-page'
import { useFlightLookup } from './useFlightLookup'

vi.mock('@/common/api/notice')
vi.mock('@/common/api/taxi')
vi.mock('@/common/api/config')

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  setActivePinia(createPinia())
})
afterEach(() => void vi.useRealTimers())

test('a flight is looked for after 10 s, though nothing tells of the days', async () => {
  vi.mocked(sysAppPlatformWithdrawal).mockReturnValue(new Promise(() => {}))
  const { result } = inPage(useFlightLookup)
  result.search.value = 'NX619'
  void result.query()
  await vi.advanceTimersByTimeAsync(9990)
  expect(queryFlightInfo).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(10)
  expect(queryFlightInfo).toHaveBeenCalled()
})

test('a chosen day stays over midnight, and when it is over no other takes its place', async () => {
  const { result, page } = inPage(useFlightLookup)
  await vi.advanceTimersByTimeAsync(0)
  const tomorrow = result.days.value[1]!
  result.search.value = 'NX619'
  await result.queryDay(tomorrow)
  for (const place of [0, -1]) {
    page.hide()
    vi.setSystemTime(Date.now() + 86_400_000)
    page.show()
    expect(result.days.value.findIndex(({ dates }) => dates === result.day.value?.dates)).toBe(place)
    await result.query()
  }
  const asked = vi.mocked(queryFlightInfo).mock.calls.map(([{ searchDate }]) => searchDate)
  expect(asked).toEqual([tomorrow.dates, tomorrow.dates])
})
