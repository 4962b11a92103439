import type { PageQuery } from '@/common/api/call'
import type { SaleListQuery } from '@/common/api/deals'
import { useNearby, withDistances } from '@/common/loading/useNearby'
import type { ListOptions } from '@/common/loading/usePagedList'
import type { SaleRow } from './saleRows'
import { type SalePage, useSaleRows } from './useSaleRows'

type Source = { call: (query: SaleListQuery) => Promise<SalePage>; form: Omit<SaleListQuery, keyof PageQuery> }

/** The `orderType` that needs the position. */
const NEAREST_FIRST = 6

/** Deals with their distances. If the position takes long, the rows come first and their distances later. */
export function useNearbyDeals(source: (page: PageQuery) => Source, options?: ListOptions) {
  const nearby = useNearby()

  const deals = useSaleRows((page) => {
    const { call, form } = source(page)
    if (page.pageNum === 1) nearby.seek({ isNeeded: form.orderType === NEAREST_FIRST })
    return nearby.ask(
      (place) => call({ ...form, ...page, ...place }),
      ({ rows }) => (deals.rows.value = withDistances<SaleRow>(deals.rows.value, rows)),
    )
  }, options)

  return deals
}
