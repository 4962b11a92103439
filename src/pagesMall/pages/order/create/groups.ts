import type { Id, Value } from '@/common/api/call'
import type { BusinessParam, CartLine, LogisticsConfig, MaterialSale, ShoppingCartGoods } from '@/common/api/mall'
import type { LifeStore } from '@/common/api/purchase'
import { isCode, isOn } from '@/common/text/codes'
import { isOnSale, isTicked } from '@/features/mall/cart'
import { isMailed } from '@/features/mall/order'
import { amountText, countOf, stockOf } from '@/features/mall/price'
import { isSkuOnSale } from '@/features/mall/specs'

/** The values of `expressType` and `deliveryType`. Goods may allow both ways. */
export const [MAIL, PICKUP, BOTH] = [1, 2, 3]

/** A line from the cart has the cart's other fields too. */
export type OrderLine = Pick<CartLine, 'id' | 'goodsId' | 'saleId' | 'saleName' | 'stock' | 'deliveryType'> &
  Partial<Pick<CartLine, 'totalAmount' | 'afterCouponAmount' | 'usableCouponFlag' | 'forbidAdminNames'>> & {
    quantity: number
    salePrice: string
    marketPrice: string
    specsNameArr: string[]
    goodsFileIdUrl: string
    logisticsConfig?: LogisticsConfig
    exchangeType?: Value
    exchangePrice?: number
    points?: number
  }

/** One merchant's goods, with the passenger's choices for them. `pricing.ts` calculates everything else from this. */
export type Group = Omit<BusinessParam, 'postageAmount' | 'orderAmount' | 'shoppingCartGoodsList'> & {
  lines: OrderLine[]
}

/** The first store of each merchant, once it is known; undefined if there is none. */
export type StoreInfo = Record<Id, LifeStore | undefined>

type Merchant = Pick<Group, 'businessId' | 'businessName'>
type Goods = Pick<CartLine, 'salePrice' | 'marketPrice' | 'specsName' | 'goodsFileIdUrl'>

export const isSameId = (one: unknown, other: unknown) => String(one) === String(other)

const looksOf = ({ salePrice, marketPrice, specsName, goodsFileIdUrl }: Goods) => ({
  salePrice: amountText(salePrice),
  marketPrice: amountText(marketPrice),
  specsNameArr: specsName ? specsName.split(';') : [],
  goodsFileIdUrl: goodsFileIdUrl?.[0] ?? '',
})

/** The ways of delivery. Goods that allow both begin as a pick-up. */
function waysOf(lines: OrderLine[]): Pick<Group, 'deliveryType' | 'expressType'> {
  const allAre = (...types: number[]) => lines.every(({ deliveryType }) => types.includes(Number(deliveryType)))
  if (allAre(BOTH)) return { deliveryType: BOTH, expressType: PICKUP }
  const isMailed = lines.some(({ deliveryType }) => isCode(deliveryType, MAIL))
  return { deliveryType: allAre(PICKUP, BOTH) ? PICKUP : MAIL, expressType: isMailed ? MAIL : PICKUP }
}

function groupOf({ businessId, businessName }: Merchant, lines: OrderLine[]): Group {
  return {
    businessId,
    businessName,
    ...waysOf(lines),
    selfPickupStoreId: '',
    spStoreName: '',
    spUserName: '',
    spAreaCode: '',
    spPhone: '',
    lines,
  }
}

/** Goods that are picked up, but nobody knows yet where. */
export const lacksStore = (group: Pick<Group, 'expressType' | 'selfPickupStoreId'>) =>
  !isMailed(group) && !group.selfPickupStoreId

/**
 * The groups with their merchants' first stores, where the passenger has chosen none. Goods that allow both ways are
 * mailed if there is no store.
 */
export const withStores = (groups: Group[], stores: StoreInfo = {}): Group[] =>
  groups.map((group) => {
    if (group.selfPickupStoreId || !(group.businessId in stores)) return group
    const store = stores[group.businessId]
    if (store) return { ...group, selfPickupStoreId: store.id, spStoreName: store.storeName }
    return isCode(group.deliveryType, BOTH) ? { ...group, expressType: MAIL } : group
  })

/** The group of a single product. None if the product has no such SKU on sale. */
export function groupsOfProduct(product: MaterialSale | null, wish: { specId?: Id; quantity?: Value }): Group[] {
  const spec = product?.materialSpecsGoodsList?.find((sku) => isSkuOnSale(sku) && isSameId(sku.id, wish.specId))
  if (!product || !spec) return []
  const line: OrderLine = {
    ...looksOf(spec),
    id: spec.id,
    goodsId: spec.id,
    saleId: product.id,
    saleName: product.saleName,
    quantity: Math.max(1, Math.min(countOf(wish.quantity), stockOf(spec))),
    stock: spec.stock,
    logisticsConfig: product.logisticsConfig,
    deliveryType: product.deliveryType,
    exchangeType: product.exchangeType,
    exchangePrice: spec.exchangePrice,
    points: spec.points,
  }
  return [groupOf(product, [line])]
}

const lineOfCart = (line: CartLine): OrderLine => ({
  ...line,
  ...looksOf(line),
  quantity: countOf(line.quantity),
  logisticsConfig: line.materialLogisticsConfig,
  usableCouponFlag: isOn(line.usableCouponFlag) ? 1 : 0,
})

/** The groups of the cart, with the chosen lines that are still ticked and on sale. */
export function groupsOfCart(rows: ShoppingCartGoods[] | null, productIds: string[]) {
  const isBought = (line: CartLine) => productIds.includes(String(line.id)) && isTicked(line) && isOnSale(line)
  return (rows ?? [])
    .map((row) => groupOf(row, (row.cartGoodsList ?? []).filter(isBought).map(lineOfCart)))
    .filter(({ lines }) => lines.length > 0)
}

/**
 * Lines that were ticked elsewhere meanwhile, and take a share of the order's coupon. Lines that can't be bought take
 * none.
 */
export function straysOfCart(rows: ShoppingCartGoods[] | null, groups: Group[]) {
  const ordered = groups.flatMap(({ lines }) => lines.map(({ id }) => String(id)))
  return (rows ?? [])
    .flatMap(({ cartGoodsList }) => cartGoodsList ?? [])
    .filter((line) => isTicked(line) && isOnSale(line) && countOf(line.quantity) <= stockOf(line))
    .filter(({ id }) => !ordered.includes(String(id)))
}

/** Chooses the quantity of a line that was loaded again. */
type QuantityOf = (fresh: OrderLine, before: OrderLine) => number

/** The wanted quantity, but no more than the stock. */
export const wantedOf: QuantityOf = (fresh, { quantity }) => Math.min(quantity, stockOf(fresh))

/**
 * The groups with lines that were loaded again. The passenger's choices stay, and lines that no longer exist leave the
 * order.
 */
export function withLinesOf(fresh: Group[], groups: Group[], quantityOf: QuantityOf = ({ quantity }) => quantity) {
  const freshLines = fresh.flatMap(({ lines }) => lines)
  return groups.flatMap((group): Group[] => {
    const lines = group.lines.flatMap((before) => {
      const line = freshLines.find(({ id }) => isSameId(id, before.id))
      const quantity = line ? quantityOf(line, before) : 0
      return line && quantity > 0 ? [{ ...line, quantity }] : []
    })
    if (lines.length === 0) return []
    const ways = waysOf(lines)
    // Goods that allow both ways keep the one that was shown.
    if (ways.deliveryType === BOTH) ways.expressType = group.expressType
    return [{ ...group, ...(group.deliveryType === ways.deliveryType ? {} : ways), lines }]
  })
}

/** The first line that has fewer pieces than before. */
export function shortLineIn(groups: Group[], before: Group[]): OrderLine | undefined {
  const earlier = before.flatMap(({ lines }) => lines)
  return groups
    .flatMap(({ lines }) => lines)
    .find((line) => earlier.some(({ id, quantity }) => isSameId(id, line.id) && quantity > line.quantity))
}

export const countLines = (groups: Group[]) => groups.flatMap(({ lines }) => lines).length

export const withQuantity = (groups: Group[], lineId: Id, quantity: number): Group[] =>
  groups.map((group) => ({
    ...group,
    lines: group.lines.map((line) => (line.id === lineId ? { ...line, quantity } : line)),
  }))
