import type { Id, Page, PageQuery, Value } from '@/common/api/call'
import {
  type MaterialSaleOrder,
  type SaleOrderAfter,
  lifeMaterialSaleOrderAfterList,
  saleOrderSaleHisOrder,
} from '@/common/api/mall'
import { type ExpressOrderListItem, type TaxiOrderListItem, orderList } from '@/common/api/order'
import { type PurchaseOrderListItem, groupPurchaseOrderList } from '@/common/api/purchase'
import { type ZorbOrderListItem, getZorbOrderList } from '@/common/api/zorb'
import { ORDER_SEARCH_STATUS } from '@/common/const'
import { isTaxi } from '@/features/ride/kinds'
import type { RowChange } from './rowChanges'

/** The businesses whose orders the app lists itself. */
export const LIST = { taxi: 'VIDIV_EROD', coach: 'HK_MO_EXPRESS', deal: 'LIFE', goods: 'ZORB', mall: 'SHOP' } as const
/** The filter that shows all orders. */
export const ALL = 0

export type ListQuery = {
  /** The business. */
  searchType: string
  /** The `value` of a filter. */
  searchStatus: Value
  linkUrl?: string
}

export type OrderRow = { key: string } & (
  | { kind: 'taxi' | 'history'; item: TaxiOrderListItem }
  | { kind: 'coach'; item: ExpressOrderListItem }
  | { kind: 'deal'; item: PurchaseOrderListItem }
  | { kind: 'goods'; item: ZorbOrderListItem }
  | { kind: 'mall'; item: MaterialSaleOrder | SaleOrderAfter }
)
export type OrderListItem = OrderRow['item']

export const filtersOf = (business: string) =>
  ORDER_SEARCH_STATUS.filter(({ businessCode }) => businessCode === business)

/** Push messages and addresses give the filter as a text. */
const isAll = (filter: Value) => Number(filter) === ALL
const numbered = (filter: Value) => (Number(filter) > 0 ? filter : '')

function mallOrders(filter: Value, page: PageQuery) {
  if (filter === 'AFTER') return lifeMaterialSaleOrderAfterList(page)
  if (filter === 'UNPAY') return saleOrderSaleHisOrder({ ...page, payStatus: 0, orderStatus: 0 })
  return saleOrderSaleHisOrder({ ...page, orderStatus: isAll(filter) ? '' : filter })
}

/** Loads a page of a business's own list. */
export function getOrderList(
  { searchType, searchStatus: filter, linkUrl }: ListQuery,
  page: PageQuery,
  customerId?: Id,
): Promise<{ code: number } & Page<OrderListItem>> {
  if (searchType === LIST.deal) return groupPurchaseOrderList({ customerId, orderStatus: numbered(filter), ...page })
  if (searchType === LIST.goods) return getZorbOrderList({ ...page, ...(!isAll(filter) && { status: String(filter) }) })
  if (searchType === LIST.mall) return mallOrders(filter, page)
  return orderList({ searchType: searchType === LIST.coach ? 3 : 1, searchStatus: numbered(filter), linkUrl, ...page })
}

/** The fields that tell the records of the lists apart. */
type Marks = {
  id?: Id
  orderType?: Value
  saleName?: string
  detail?: { id?: Id; expressInfoList?: { expressId: Id }[] | null } | null
}

/** The id by which a row opens its order's page. */
const orderIdOf = ({ id, detail }: Marks) => detail?.id ?? detail?.expressInfoList?.[0]?.expressId ?? id

function kindOf(business: string, { orderType, saleName }: Marks): OrderRow['kind'] | undefined {
  if (business === LIST.taxi && isTaxi(orderType) && !saleName) return 'taxi'
  if (business === LIST.coach && [4, 5].includes(Number(orderType))) return 'coach'
  if (business === LIST.deal && saleName) return 'deal'
  if (business === LIST.goods) return 'goods'
  if (business === LIST.mall) return 'mall'
}

/**
 * Makes the rows of a list. An order that was placed between two loads moves the last row of a page onto the next one;
 * it is drawn once.
 */
function rowsBy(items: OrderListItem[], kindFor: (marks: Marks) => OrderRow['kind'] | undefined): OrderRow[] {
  const rows = new Map<string, OrderRow>()
  for (const [place, item] of items.entries()) {
    const kind = item && kindFor(item)
    if (!kind) continue
    const key = `${kind} ${(item as Marks).id ?? orderIdOf(item) ?? `at ${place}`}`
    rows.set(key, { key, kind, item } as OrderRow)
  }
  return [...rows.values()]
}

/** The rows to draw. A record of another business has none. */
export const rowsOf = (business: string, items: OrderListItem[]) => rowsBy(items, (marks) => kindOf(business, marks))

export const historyRowsOf = (items: TaxiOrderListItem[]) => rowsBy(items, () => 'history')

/** The records with a change that an order's page has reported. Orders of different businesses may have the same id. */
export function withChange(business: string, items: OrderListItem[], { id, ...fields }: RowChange): OrderListItem[] {
  if (LIST[fields.listType === 'shopping' ? 'mall' : fields.listType] !== business) return items
  return items.map((item) => (item && String(orderIdOf(item)) === String(id) ? { ...item, ...fields } : item))
}
