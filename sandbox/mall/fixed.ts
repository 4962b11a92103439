/*
 * Builds the constant answers for the after-sale calls around one example. The shop goes into the
 * product, the product into the order line and the line into the after-sale case, so ids, names
 * and pictures agree along the way. Only the answers are exported.
 */
import type {
  MaterialBusiness,
  MaterialSale,
  MaterialSaleOrderGoods,
  MaterialSpecsGoods,
  SaleOrderAfter,
} from '../../src/common/api/mall'
import { type Answers, data, done, picture, text, time } from '../fixed'

const shop = { businessId: 61, businessName: '濠江手信' }
const business: MaterialBusiness = { base: { ...shop, shopLogoFileIdUrl: [picture('service/shop')] } }

/**
 * The market price is 20 above the sale price, so 68 gives 88 and 118 gives 138. `saleId` is
 * written out because `biscuits` calls this while it is still being built; it must stay equal to
 * the id there.
 */
const box = (id: number, specsIds: string, specsName: string, salePrice: number): MaterialSpecsGoods => ({
  id,
  saleId: 401,
  specsIds,
  specsName,
  salePrice,
  marketPrice: salePrice + 20,
  stock: 50,
  status: 0,
  goodsFileIdUrl: [picture('deal/biscuits')],
})

const biscuits: MaterialSale = {
  ...shop,
  id: 401,
  saleName: '杏仁餅禮盒',
  shopLogoFileIdUrl: business.base.shopLogoFileIdUrl,
  saleFileIdsUrl: [picture('deal/biscuits')],
  goodsDetailUrl: [picture('deal/biscuits')],
  labelNames: '當日現做,順豐包郵',
  materialSaleProperties: [{ propertyName: '產地', propertyValue: '澳門' }],
  deliveryType: 3,
  deliveryTimeLimit: 48,
  logisticsConfig: { payType: 0, freeAdminCodes: ['820000'], payAdminCodes: [], forbidAdminCodes: [] },
  specsIds: '1:份量;11:12 塊;12:24 塊',
  materialSpecsGoodsList: [box(411, '11', '12 塊', 68), box(412, '12', '24 塊', 118)],
  saleNumber: 326,
  changeThreshold: 0,
}

/**
 * The sums are written by hand: 2 boxes at 68 make 136, and with no postage or coupon the order
 * and the payment are 136 too. A new quantity or price must be carried through all of them.
 */
const line: MaterialSaleOrderGoods = {
  id: 4511,
  saleId: biscuits.id,
  goodsName: biscuits.saleName,
  goodsSpecsName: '12 塊',
  goodsFileIdsUrl: biscuits.saleFileIdsUrl,
  quantity: 2,
  unitPrice: 68,
  totalAmount: 136,
  postageAmount: 0,
  orderCouponAmount: 0,
  orderAmount: 136,
  payAmount: 136,
}

const order = { id: 4501, batchId: 4500 }

/**
 * The refund is for one of the two boxes, so 68.00 of the line's 136.
 */
const afterSale: SaleOrderAfter = {
  id: 4601,
  saleAfterNo: 'A202500004601',
  orderId: order.id,
  saleOrderGoodsIds: String(line.id),
  afterType: 1,
  saleAfterStatus: 1,
  refundReason: '買多了',
  refundAmount: '68.00',
  saleOrderGoodsList: [line],
  saleOrderType: 0,
  createTime: time(-1),
  updateTime: time(-1),
  businessName: shop.businessName,
  expressType: 1,
}

/**
 * `add` gives the id of the same case that `getInfo` shows, 4601.
 */
export const fixed: Answers = {
  'GET /app/bizLifeMaterialSaleOrderAfter/getInfo/:id': data(afterSale),
  'POST /app/bizLifeMaterialSaleOrderAfter/add': text(String(afterSale.id)),
  'PUT /app/bizLifeMaterialSaleOrderAfter/cancelAfter': done,
  'PUT /app/bizLifeMaterialSaleOrderAfter/submitExpress': done,
}
