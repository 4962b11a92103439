import type { MaterialBusiness, MaterialBusinessConfig, MaterialSaleRow } from '../../src/common/api/mall'
import { deduction, names, offers, receiveStatus } from '../coupons/coupons'
import { merchants } from '../deal/stores'
import { less, sumOf } from '../order/book'
import { picture } from '../picture'
import { slice } from '../world'
import { GOODS, type Product, type Sku, TEA_HOUSE, products } from './goods'

export * from './goods'

export const NO_SUCH_PRODUCT = '商品不存在或已下架'
const TOO_FEW = '商品庫存不足'

const firstDay = () => ({
  stock: {} as Record<number, number>,
  sold: {} as Record<number, number>,
  withdrawn: [GOODS.withdrawn, GOODS.withdrawnForPoints] as number[],
})
const shelves = slice('mallShelves', firstDay)
/** The MOP that are added to each price. */
const rise = slice('mallPriceRise', () => ({ by: 0 }))

export function refillShelves() {
  Object.assign(shelves(), firstDay())
  rise().by = 0
}

/** Finds a product, also one that is withdrawn. */
export const productOf = (id: unknown) => products.find((product) => product.id === Number(id))

/** An SKU with its product, on sale or not. */
export function goodsOf(skuId: unknown): { product: Product; sku: Sku } | undefined {
  const product = productOf(Math.floor(Number(skuId) / 10))
  const sku = product?.skus.find(({ id }) => id === Number(skuId))
  return product && sku && { product, sku }
}

export const isWithdrawn = (saleId: number) => shelves().withdrawn.includes(saleId)
export const isOnSale = (sku: Sku) => !sku.isOffSale && !isWithdrawn(sku.saleId)

export function setWithdrawn(saleId: number, isOff: boolean) {
  shelves().withdrawn = [...shelves().withdrawn.filter((id) => id !== saleId), ...(isOff ? [saleId] : [])]
}

export const raisePrices = (by: number) => void (rise().by += by)
export const priceOf = ({ price }: Sku) => sumOf([price, rise().by])

export const stockOf = (sku: Sku) => shelves().stock[sku.id] ?? sku.firstStock
export const setStock = (sku: Sku, stock: number) => void (shelves().stock[sku.id] = stock)
export const soldOf = (product: Product) => product.sold + (shelves().sold[product.id] ?? 0)

function move(sku: Sku, quantity: number) {
  setStock(sku, stockOf(sku) - quantity)
  shelves().sold[sku.saleId] = (shelves().sold[sku.saleId] ?? 0) + quantity
}

/** The reason why so many pieces can't be had. Nothing if they can. */
export function refusalOf(skuId: unknown, quantity: number): string | undefined {
  const sku = goodsOf(skuId)?.sku
  if (!sku || !isOnSale(sku)) return NO_SUCH_PRODUCT
  if (!Number.isInteger(quantity) || quantity < 1) return '購買數量有誤'
  if (quantity > stockOf(sku)) return TOO_FEW
}

/** Takes stock for an order. Ask `refusalOf` first. */
export const takeStock = (skuId: unknown, quantity: number) => move(goodsOf(skuId)!.sku, quantity)

/** Returns the stock of an order that was cancelled or refunded. */
export function returnStock(skuId: unknown, quantity: number) {
  const sku = goodsOf(skuId)?.sku
  if (sku) move(sku, -quantity)
}

/** The products in the lists, which show neither points goods nor withdrawn ones. */
export const listedProducts = () => products.filter(({ exchangeType, skus }) => !exchangeType && skus.some(isOnSale))

export function shownMerchant(businessId: number): MaterialBusiness['base'] {
  const { name, logo } = merchants.find(({ id }) => id === businessId)!
  return { businessId, businessName: name, shopLogoFileIdUrl: [picture(logo)] }
}

export const businessConfigOf = (businessId: number): MaterialBusinessConfig =>
  businessId === TEA_HOUSE
    ? { businessId, freePostageFlag: 1, freePostageThreshold: 100 }
    : { businessId, freePostageFlag: 0 }

export const picturesOf = (sku: Sku) => (sku.picture ? [picture(sku.picture)] : [])

/** The discount that a list advertises. It counts only the mall's own coupons, not those that are valid everywhere. */
function advertisedOff(price: number) {
  const open = offers.filter(
    (offer) => !offer.comesWith && names(offer.applicableValue, 'SHOP') && receiveStatus(offer, null) === 1,
  )
  return Math.max(0, ...open.map((offer) => deduction(offer, price)))
}

/** A product as a row of the lists. */
export function shownRow(product: Product): MaterialSaleRow {
  const salePrice = Math.min(...product.skus.filter(({ isOffSale }) => !isOffSale).map(priceOf))
  const off = advertisedOff(salePrice)
  return {
    id: product.id,
    saleName: product.name,
    saleFileIdsUrl: product.pictures.map(picture),
    salePrice,
    usableCouponFlag: off ? 1 : 0,
    couponPrice: off ? less(salePrice, off) : undefined,
    saleNumber: soldOf(product),
    changeThreshold: 0,
  }
}
