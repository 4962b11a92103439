import type { SaleListQuery } from '@/common/api/deals'
import { inBackground } from '@/common/request'
import { useDelay } from '@/common/use/useDelay'
import { type UserLocation, getUserLocation } from '@/common/util/location'
import { placeOf } from '@/features/deal/place'
import { type SalePage, useSaleRows } from './useSaleRows'

/** Milliseconds; a slow position holds the list up no longer. */
const PATIENCE = 2000
/** Milliseconds after which distances aren't worth waiting for. */
const TOO_LATE = 30_000

type Source = { call: (query: SaleListQuery) => Promise<SalePage>; form: Omit<SaleListQuery, 'pageNum' | 'pageSize'> }

/** Deals with their distances. Where the position is slow the rows come first, and their distances follow. */
export function useNearbyDeals(source: () => Source) {
  const delay = useDelay()
  /** Counts the first pages: each begins another list. */
  let newestList = 0

  const deals = useSaleRows(async (page) => {
    const { call, form } = source()
    const list = page.pageNum === 1 ? ++newestList : newestList
    const ask = (location: UserLocation | void) => call({ ...form, ...page, ...placeOf(location) })
    const location = getUserLocation()
    const inTime = await Promise.race([location, delay(PATIENCE)])
    const answer = await ask(inTime)
    if (!inTime) void location.then((late) => (late.code === 1 ? addDistances(list, () => ask(late)) : undefined))
    return answer
  })

  async function addDistances(list: number, ask: () => Promise<SalePage>) {
    if (list !== newestList) return
    const answer = await inBackground(AbortSignal.timeout(TOO_LATE), ask).catch(() => null)
    if (list !== newestList) return
    const distances = new Map(answer?.rows?.map(({ id, distance }) => [id, distance]))
    deals.rows.value = deals.rows.value.map((row) =>
      distances.has(row.id) ? { ...row, distance: distances.get(row.id) } : row,
    )
  }

  return deals
}
