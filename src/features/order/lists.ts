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
type ListName = keyof typeof LIST
const NAMES = Object.keys(LIST) as ListName[]
const nameOf = (business: string) => NAMES.find((name) => LIST[name] === business)
export const isListed = (business: string) => nameOf(business) !== undefined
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
  | { kind: 'taxi'; item: TaxiOrderListItem }
  | { kind: 'history'; item: TaxiOrderListItem }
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

type Load = (query: ListQuery, page: PageQuery, customerId?: Id) => Promise<{ code: number } & Page<OrderListItem>>

const journeys =
  (searchType: number): Load =>
  ({ searchStatus: filter, linkUrl }, page) =>
    orderList({ searchType, searchStatus: numbered(filter), linkUrl, ...page })

/** How each list loads a page of its orders. */
const LOADS: Record<ListName, Load> = {
  taxi: journeys(1),
  coach: journeys(3),
  deal: ({ searchStatus: filter }, page, customerId) =>
    groupPurchaseOrderList({ customerId, orderStatus: numbered(filter), ...page }),
  goods: ({ searchStatus: filter }, page) =>
    getZorbOrderList({ ...page, ...(!isAll(filter) && { status: String(filter) }) }),
  mall({ searchStatus: filter }, page) {
    if (filter === 'AFTER') return lifeMaterialSaleOrderAfterList(page)
    if (filter === 'UNPAY') return saleOrderSaleHisOrder({ ...page, payStatus: 0, orderStatus: 0 })
    return saleOrderSaleHisOrder({ ...page, orderStatus: isAll(filter) ? '' : filter })
  },
}

/** Loads a page of a business's own list. */
export const getOrderList: Load = (query, page, customerId) =>
  LOADS[nameOf(query.searchType) ?? 'taxi'](query, page, customerId)

/** The fields that tell the records of the lists apart. */
type Marks = {
  id?: Id
  orderType?: Value
  saleName?: string
  detail?: { id?: Id; expressInfoList?: { expressId: Id }[] | null } | null
}

/** The id by which a row opens its order's page. */
const orderIdOf = ({ id, detail }: Marks) => detail?.id ?? detail?.expressInfoList?.[0]?.expressId ?? id

/** Whether a record belongs to a list. */
const BELONGS: Record<ListName, (marks: Marks) => boolean> = {
  taxi: ({ orderType, saleName }) => isTaxi(orderType) && !saleName,
  coach: ({ orderType }) => [4, 5].includes(Number(orderType)),
  deal: ({ saleName }) => Boolean(saleName),
  goods: () => true,
  mall: () => true,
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
export function rowsOf(business: string, items: OrderListItem[]) {
  const name = nameOf(business)
  return name ? rowsBy(items, (marks) => (BELONGS[name](marks) ? name : undefined)) : []
}

export const historyRowsOf = (items: TaxiOrderListItem[]) => rowsBy(items, () => 'history')

/** The records with a change that an order's page has reported. Orders of different businesses may have the same id. */
export function withChange(business: string, items: OrderListItem[], { id, ...fields }: RowChange): OrderListItem[] {
  if (LIST[fields.listType === 'shopping' ? 'mall' : fields.listType] !== business) return items
  return items.map((item) => (item && String(orderIdOf(item)) === String(id) ? { ...item, ...fields } : item))
}
