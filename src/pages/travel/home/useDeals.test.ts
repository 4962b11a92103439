import { expect, it, vi } from 'vitest'
import { groupSaleList } from '@/common/api/deals'
import { isInBackground } from '@/common/request'
import { inPage } from '../../../../tests/in-page'
import { useDeals } from './useDeals'

vi.mock('@/common/api/deals')
vi.mock('@/common/api/pay', () => ({ configKey: async () => ({ msg: '1' }) }))
vi.mock('@/common/phone/location', () => ({ getUserLocation: async () => ({ code: -1 }) }))

it('while the deals can’t be loaded, only the first load tells it, not those at each return', async () => {
  vi.useFakeTimers()
  const loads: string[] = []
  vi.mocked(groupSaleList).mockImplementation(async () => {
    loads.push(isInBackground() ? 'quiet' : 'aloud')
    throw { errMsg: 'request:fail' }
  })
  const { page } = inPage(useDeals)
  for (let time = 0; time < 2; time++) {
    await vi.advanceTimersByTimeAsync(100)
    page.hide()
    page.show()
  }
  await vi.advanceTimersByTimeAsync(100)
  expect(loads).toEqual(['aloud', 'quiet', 'quiet'])
})
