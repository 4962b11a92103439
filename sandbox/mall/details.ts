/*
 * Answers the two calls for a product's page. Both look the product up by the id in the path,
 * refuse it if it is unknown, withdrawn or unfit for the call, and otherwise send it with its
 * merchant, pictures and SKUs. The passenger is handed down to the SKUs, where only those with a
 * redemption use it.
 */
import type { Context } from 'hono'
import type { MaterialSale, MaterialSpecsGoods } from '../../src/common/api/mall'
import type { Calls } from '../business'
import { FILM } from '../deal/contents'
import { type Customer, passengerOf } from '../passengers'
import { picture } from '../picture'
import { ok, refuse } from '../reply'
import {
  NO_SUCH_PRODUCT,
  type Product,
  type Sku,
  TEA_HOUSE,
  isWithdrawn,
  picturesOf,
  priceOf,
  productOf,
  shownMerchant,
  soldOf,
  stockOf,
} from './catalogue'
import { postersOf } from './posters'
import { shownRedemption } from './redemption'

/**
 * The price and stock come from `priceOf` and `stockOf`, since `firstStock` is only the stock on
 * the first day. `status` is 0 for a SKU on sale and 1 for one off sale. The redemption is spread
 * last, so its fields win over those above; a SKU without one adds nothing.
 */
const shownSku = (sku: Sku, passenger: Customer | null): MaterialSpecsGoods => ({
  id: sku.id,
  saleId: sku.saleId,
  specsIds: sku.specsIds,
  specsName: sku.specsName,
  salePrice: priceOf(sku),
  marketPrice: sku.marketPrice,
  stock: String(stockOf(sku)),
  status: Number(sku.isOffSale),
  goodsFileIdUrl: picturesOf(sku),
  ...(sku.redemption && shownRedemption(sku, passenger)),
})

/** A product as its page reads it. An order's line copies its `videoFileIdUrl` and `goodsDetailUrl`. */
export const shownProduct = (product: Product, passenger: Customer | null = null): MaterialSale => ({
  ...shownMerchant(product.businessId),
  id: product.id,
  saleName: product.name,
  videoFileIdUrl: product.hasVideo ? [FILM] : [],
  saleFileIdsUrl: [...product.pictures.map(picture), ...postersOf(product, 'close')],
  goodsDetailUrl: postersOf(product, 'story', 'close', 'promises'),
  labelNames: product.businessId === TEA_HOUSE ? '澳門製造,破損包賠,滿百包郵' : '正品保證,七天退換',
  materialSaleProperties: Object.entries(product.properties).map(([propertyName, propertyValue]) => ({
    propertyName,
    propertyValue,
  })),
  deliveryType: product.deliveryType,
  deliveryTimeLimit: product.logistics && 48,
  logisticsConfig: product.logistics,
  specsIds: product.specsIds,
  materialSpecsGoodsList: product.skus.map((sku) => shownSku(sku, passenger)),
  saleNumber: String(soldOf(product)),
  changeThreshold: 0,
  exchangeType: product.exchangeType,
})

const answer = (fits: (product: Product) => unknown) => (context: Context) => {
  const product = productOf(context.req.param('id'))
  // `fits` runs last because it needs a product. All three cases get the same refusal, so the
  // caller can't tell a withdrawn product from an unknown one.
  if (!product || isWithdrawn(product.id) || !fits(product)) return refuse(context, NO_SUCH_PRODUCT)
  return ok(context, shownProduct(product, passengerOf(context)))
}

export const detailCalls: Calls = (api) => {
  // The snapshot of a points order uses this call too.
  api.get(
    '/prod-api/app/bizLifeMaterialSale/getInfo/:id',
    answer(() => true),
  )
  // Only goods with an `exchangeType` of 1 or 2 pass here: 451 is answered, while 401 has none and
  // is refused.
  api.get(
    '/prod-api/app/bizPointsMallSale/materialSale/getInfo/:id',
    answer(({ exchangeType }) => exchangeType),
  )
}
