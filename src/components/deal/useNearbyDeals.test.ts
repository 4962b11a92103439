import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { SaleListQuery } from '@/common/api/deals'
import { getUserLocation } from '@/common/phone/location'
import { inPage } from '../../../tests/in-page'
import { useNearbyDeals } from './useNearbyDeals'

vi.mock('@/common/api/pay', () => ({ configKey: async () => ({ msg: '1' }) }))
vi.mock('@/common/phone/location', () => ({ getUserLocation: vi.fn() }))

const here = { code: 1, longitude: 113.5, latitude: 22.2 } as const
const unknown = { code: -1, longitude: null, latitude: null } as const
type Place = typeof here | typeof unknown

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const locateAfter = (delay: number, place: Place) =>
  vi.mocked(getUserLocation).mockImplementation(() => new Promise((resolve) => setTimeout(resolve, delay, place)))

/**
 * Plays a back end that tells distances only if the query names a position. The price tells which answer a row comes
 * from.
 */
function open() {
  const start = Date.now()
  const asked: string[] = []
  const form = { typeId: '' }
  async function call({ longitude, typeId }: SaleListQuery) {
    asked.push(`${Date.now() - start} ${longitude ? 'with' : 'without'}${typeId}`)
    const row = { id: 1, salePrice: asked.length, marketPrice: 9, ...(longitude && { distance: 800 }) }
    return { code: 200, rows: [row], total: 1 }
  }
  const deals = inPage(() => useNearbyDeals(() => ({ call, form: { ...form } }))).result
  void deals.refresh()
  return { deals, asked, form }
}

test.each<[string, Place, number, string[], number | undefined]>([
  ['comes after 1 s', here, 1000, ['1000 with'], 800],
  ['comes after 3 s', here, 3000, ['2000 without', '3000 with'], 800],
  ['is refused', unknown, 0, ['0 without'], undefined],
  ['fails late', unknown, 5000, ['2000 without'], undefined],
])('the position %s', async (_case, place, delay, requests, distance) => {
  locateAfter(delay, place)
  const { deals, asked } = open()
  await vi.advanceTimersByTimeAsync(Math.min(delay, 2000))
  expect(deals.rows.value).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(asked).toEqual(requests)
  expect(deals.rows.value.map((row) => [row.salePrice, row.distance])).toEqual([[1, distance]])
})

test('a late position asks nothing for a list that has gone', async () => {
  locateAfter(3000, here)
  const { deals, asked, form } = open()
  await vi.advanceTimersByTimeAsync(2500)
  locateAfter(0, unknown)
  form.typeId = ' 1-2'
  void deals.refresh({ isOther: true })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(asked).toEqual(['2000 without', '2500 without 1-2'])
})
