/*
 * Puts every page that `load` brings through `prepareSaleRows` before the paged list takes it, and
 * lets a card change those same rows later, when its countdown has run out.
 */
import type { PageQuery } from '@/common/api/call'
import type { SaleListItem } from '@/common/api/deals'
import { type ListOptions, usePagedList } from '@/common/loading/usePagedList'
import { useSaleNumType } from '@/features/deal/useSaleNumType'
import { type SaleRow, prepareSaleRows, withoutCountdown } from './saleRows'

export type SalePage = { code: number; rows?: SaleListItem[]; total?: number }

/**
 * A paged list of deals, ready for their cards.
 *
 *     const deals = useSaleRows((page) => groupSaleList({ ...page, storeId }))
 *     onLoad(() => deals.refresh())
 *     <DealRows :deals />
 */
export function useSaleRows(load: (page: PageQuery) => Promise<SalePage>, options?: ListOptions) {
  const list = usePagedList<SaleRow>(async (page) => prepareSaleRows(await load(page)), options)

  // The outcome is assigned back to `rows` of the paged list, so the cards and the paging go on
  // working with one and the same array. `kind` tells which of the two countdowns has ended.
  function handleFinish(kind: 'start' | 'end', row: SaleRow) {
    list.rows.value = withoutCountdown(list.rows.value, kind, row)
  }

  return { ...list, saleNumType: useSaleNumType(), handleFinish }
}

export type SaleRows = ReturnType<typeof useSaleRows>
