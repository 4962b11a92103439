import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { groupSaleList } from '@/common/api/deals'
import { getUserLocation } from '@/common/util/device'
import { inPage } from '../../../../tests/in-page'
import { useDeals } from './useDeals'

vi.mock('@/common/api/deals', () => ({ groupSaleList: vi.fn() }))
vi.mock('@/common/api/pay', () => ({ configKey: async () => ({ msg: '1' }) }))
vi.mock('@/common/util/device', () => ({ getUserLocation: vi.fn() }))

const here = { code: 1, longitude: 113.5, latitude: 22.2 } as const
const unknown = { code: -1, longitude: null, latitude: null } as const

beforeEach(() => {
  vi.useFakeTimers()
  // The back end tells distances only to those who say where they are.
  vi.mocked(groupSaleList).mockImplementation(async ({ longitude }) => {
    const row = { id: 1, salePrice: 1, marketPrice: 2, ...(longitude && { distance: 800 }) }
    return { code: 200, data: null, rows: [row], total: 1 }
  })
})
afterEach(() => void vi.useRealTimers())

/** The distances on the cards, by the milliseconds since the start. */
test.each<[string, typeof here | typeof unknown, number, Record<number, (number | undefined)[]>]>([
  ['at once', here, 100, { 99: [], 100: [800] }],
  ['late', here, 5000, { 1999: [], 2000: [undefined], 4999: [undefined], 5000: [800] }],
  ['to be unknown', unknown, 100, { 99: [], 100: [undefined] }],
  ['to be unknown, late', unknown, 5000, { 1999: [], 2000: [undefined], 5000: [undefined] }],
])('the passenger’s place is found %s', async (_case, place, delay, shown) => {
  vi.mocked(getUserLocation).mockImplementation(() => new Promise((resolve) => setTimeout(resolve, delay, place)))
  const { result } = inPage(useDeals)
  let now = 0
  for (const [time, distances] of Object.entries(shown)) {
    await vi.advanceTimersByTimeAsync(Number(time) - now)
    now = Number(time)
    expect([now, result.list.value.map(({ distance }) => distance)]).toEqual([now, distances])
  }
})
