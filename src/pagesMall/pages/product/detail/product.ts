import type { Id, Value } from '@/common/api/call'
import type { MaterialSale, MaterialSaleOrder, MaterialSaleOrderGoods } from '@/common/api/mall'
import { type MediaItem, mediaOf } from '@/components/media/media'
import { countOf } from '@/features/mall/price'
import { type Specs, specsOf } from '@/features/mall/specs'

export type Mode = 'shop' | 'point' | 'snapshot'
export type Way = 'pickup' | 'mail'

/** A product as its page shows it. */
export type Product = MaterialSale & {
  specs: Specs
  media: MediaItem[]
  detailPictures: string[]
  ways: Way[]
  labels: string[]
  sold: number
  sharePicture?: string
  /** Of a snapshot: the variant that was ordered. */
  goodsSpecsName?: string
}

const WAYS: Record<string, Way[]> = { 1: ['mail'], 2: ['pickup'], 3: ['pickup', 'mail'] }

const listOf = <Row>(list: Row[] | null | undefined) => (Array.isArray(list) ? list : [])
const waysOf = (type: Value) => WAYS[type] ?? []

export const modeOf = (pType?: string): Mode => (pType === 'point' || pType === 'snapshot' ? pType : 'shop')

export const productOf = (sale: MaterialSale): Product => ({
  ...sale,
  materialSaleProperties: listOf(sale.materialSaleProperties),
  specs: specsOf(sale),
  media: mediaOf(listOf(sale.videoFileIdUrl), listOf(sale.saleFileIdsUrl)),
  detailPictures: listOf(sale.goodsDetailUrl),
  ways: waysOf(sale.deliveryType),
  labels: (sale.labelNames ?? '').split(',').filter(Boolean),
  sold: countOf(sale.showSaleNumber) || countOf(sale.saleNumber) + countOf(sale.changeThreshold),
  sharePicture: listOf(sale.shareUrl)[0] ?? listOf(sale.saleFileIdsUrl)[0],
})

/** What an order tells of a product that is no longer shown. */
const withdrawn = (order: MaterialSaleOrder, line: MaterialSaleOrderGoods): MaterialSale => ({
  id: line.saleId,
  saleName: line.goodsName,
  businessId: order.businessId,
  businessName: order.businessName,
  shopLogoFileIdUrl: [],
  saleFileIdsUrl: line.goodsFileIdsUrl,
  deliveryType: order.expressType,
  materialSpecsGoodsList: [],
})

/** The product as one line of an order bought it; nothing when the order has no such line. */
export function snapshotOf(
  known: MaterialSale | null | undefined,
  order: MaterialSaleOrder,
  lineId?: Id,
): Product | undefined {
  const line = listOf(order.materialSaleOrderGoodsList).find(({ id }) => String(id) === String(lineId))
  if (!line) return undefined
  const sale = known ?? withdrawn(order, line)
  return {
    ...productOf({ ...sale, ...line, id: sale.id, saleName: line.goodsName, businessId: order.businessId }),
    media: mediaOf(listOf(line.videoFileIdUrl), listOf(line.goodsFileIdsUrl)),
    detailPictures: listOf(line.goodsDetailUrl),
    ways: waysOf(order.expressType),
    goodsSpecsName: (line.goodsSpecsName ?? '').replaceAll(';', ', '),
  }
}

/** One picture for each SKU; the first detail picture stands in for a missing one. */
export const skuPictures = ({ specs, detailPictures }: Product) =>
  specs.skus.flatMap(({ goodsFileIdUrl }) => goodsFileIdUrl?.[0] ?? detailPictures[0] ?? [])
