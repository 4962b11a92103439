import dayjs from 'dayjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { SaleListItem } from '@/common/api/deals'
import { getAssetsCache } from '@/common/phone/savedFiles'
import { prepareSaleRows, withCountdowns } from './saleRows'

vi.mock('@/common/phone/savedFiles', () => ({ getAssetsCache: vi.fn() }))

const NOON = new Date('2025-06-01T12:00:00').getTime()
beforeEach(() => void vi.useFakeTimers({ now: NOON }))
afterEach(() => void vi.useRealTimers())

const at = (seconds: number) => dayjs(NOON + seconds * 1000).format('YYYY-MM-DD HH:mm:ss')
const announced = (begin: number, fields: Partial<SaleListItem> = {}): SaleListItem => ({
  id: 1,
  salePrice: 1,
  marketPrice: 2,
  isPreheat: '1',
  preheatTime: at(-60),
  saleBeginTime: at(begin),
  ...fields,
})

test.each<[string, SaleListItem, number | undefined, number | undefined]>([
  ['begins in 90 minutes', announced(5400), 5_400_000, undefined],
  ['begins now', announced(0), 0, undefined],
  ['has begun', announced(-1), undefined, undefined],
  ['is not announced yet', announced(5400, { preheatTime: at(1) }), undefined, undefined],
  ['names no announcement', announced(5400, { preheatTime: '' }), undefined, undefined],
  ['ends soon too', announced(60, { isRemindClose: 1, remindTime: at(0), saleEndTime: at(120) }), 60_000, 120_000],
  ['is told by a server 29 s behind', announced(60, { timestamp: NOON - 29_000 }), 60_000, undefined],
  ['is told by a server 30 s behind', announced(60, { timestamp: NOON - 30_000 }), 90_000, undefined],
])('a sale that %s', (_case, row, untilBegin, untilEnd) => {
  const { isStartBack, startBackTime, isEndBack, endBackTime } = withCountdowns(row)
  expect([isStartBack, startBackTime, isEndBack, endBackTime]).toEqual([
    untilBegin !== undefined || undefined,
    untilBegin,
    untilEnd !== undefined || undefined,
    untilEnd,
  ])
})

test('the first picture that there is comes from the phone', async () => {
  vi.mocked(getAssetsCache).mockImplementation(async (url, group, id) => `saved/${group}/${id}/${url}`)
  const pictures = { saleFileIdsUrl: [''], boothFileIdsUrl: ['a', 'b'], flashFileIdsUrl: ['c'] }
  const { rows, total } = await prepareSaleRows({ code: 200, rows: [{ ...announced(0), ...pictures }], total: 7 })
  expect([rows[0], total]).toMatchObject([{ ...pictures, boothFileIdsUrl: ['saved/list/1/a', 'b'] }, 7])
})
