import type { Id, Value } from '@/common/api/call'
import {
  businessConfigListByBusinessId,
  lifeMaterialSaleGetInfo,
  lifeShoppingCartGoodsList,
  pointsMallSaleGetInfo,
} from '@/common/api/mall'
import { placeSoon } from '@/common/loading/useNearby'
import { asFromHere } from '@/common/request'
import { unlessRefused } from '@/common/sending/unlessRefused'
import { getStoreList } from '@/features/mall/pickupStores'
import { type Query, readRecord } from '@/shell/address'
import { type StoreInfo, groupsOfCart, groupsOfProduct } from './groups'
import type { OrderKind } from './pricing'

/** `isWaiting`: the product's page has shown a coupon that the first coupon request will claim. */
type ProductInfo = { id: Id; specId: Id; quantity: Value; businessId: Id; isWaiting: boolean }

export type Wish = ReturnType<typeof readWish>

const idsOf = (text: unknown) => [
  ...new Set(
    String(text ?? '')
      .split(',')
      .filter(Boolean),
  ),
]

/** Reads from the query what is to be bought. */
export function readWish(query: Partial<Query>) {
  const kind: OrderKind = query.pType === 'shopCart' ? 'cart' : query.detailType === 'point' ? 'points' : 'buyNow'
  const product = (kind !== 'cart' && readRecord<ProductInfo>(query.productInfo)) || {}
  return {
    kind,
    product: kind === 'points' ? { ...product, quantity: 1 } : product,
    productIds: idsOf(query.productIds),
    businessIds: idsOf(kind === 'cart' ? query.businessIds : product.businessId),
  }
}

/** Loads a product. If the back end refuses to show it, it was withdrawn. */
async function askProduct({ kind, product: { id } }: Wish) {
  const asking = kind === 'points' ? pointsMallSaleGetInfo(id!) : lifeMaterialSaleGetInfo(id!)
  return (await unlessRefused(asking))?.data ?? null
}

async function askGoods(wish: Wish) {
  if (wish.kind === 'cart') {
    const { rows } = await lifeShoppingCartGoodsList({ checkedStatus: 1 })
    return { rows, groups: groupsOfCart(rows, wish.productIds) }
  }
  return { rows: null, groups: groupsOfProduct(await askProduct(wish), wish.product) }
}

const askConfigs = async ({ businessIds }: Wish) =>
  (await businessConfigListByBusinessId({ businessIds: businessIds.join() })).data ?? []

/** Loads the goods, the cart's rows if they come from there, and the merchants' terms. */
export async function loadGoods(wish: Wish) {
  const { kind, product, productIds, businessIds } = wish
  const namesGoods = businessIds.length > 0 && (kind === 'cart' ? productIds.length > 0 : product.id)
  if (!namesGoods) return { rows: null, groups: [], businessConfigs: [] }
  const [goods, businessConfigs] = await Promise.all([askGoods(wish), askConfigs(wish)])
  return { ...goods, businessConfigs }
}

/** The first store of each merchant. */
export async function defaultStores({ businessIds }: Wish): Promise<StoreInfo> {
  const ask = asFromHere(getStoreList)
  const place = await placeSoon()
  const firstOf = async (id: string) => [id, (await ask(id, place))[0]] as const
  return Object.fromEntries(await Promise.all(businessIds.map(firstOf)))
}
