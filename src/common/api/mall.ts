/*
 * Carries a purchase of mall goods from the product list through the cart, the address and the
 * coupons to the order, and on to pickup, delivery and returns. The types describe the records
 * that pass between these steps, and each constant is a function for one request. An order is
 * split by merchant: the checkout sends one `BusinessParam` for each, and the orders placed
 * together share a `batchId`. Products redeemed with points use the same product and order shapes
 * but have their own detail and submit calls. No state is kept here.
 */
import { del, get, type Id, type Page, type PageQuery, post, put, type Value } from './call'
import type { OrderCoupon } from './coupon'
import type { LifeStore } from './purchase'

export type MaterialSaleRow = {
  id: Id
  saleName: string
  saleFileIdsUrl: string[]
  salePrice: Value
  /** 1 shows `couponPrice` */
  usableCouponFlag: Value
  couponPrice?: Value
  /** The number to show, in place of `saleNumber` + `changeThreshold`. */
  showSaleNumber?: Value
  /**
   * Needed only if `showSaleNumber` is missing: 12 sold with a threshold of 100 shows 112. Convert
   * both to numbers before adding, since with strings "12" and "100" the plus sign would give
   * "12100".
   */
  saleNumber?: Value
  changeThreshold?: Value
  isStartBack?: boolean
  isEndBack?: boolean
}

/**
 * The numbers for the postage matter only if `payType` is 1. The type doesn't tie them to it, so
 * check that they are present before calculating; a missing one turns the sum into NaN.
 */
export type LogisticsConfig = {
  /** 1: postage is paid by the number of goods. Other values: free */
  payType: Value
  startGoodsNumber?: number
  startAmount?: number
  addGoodsNumber?: number
  addAmount?: number
  /** Regions with free delivery and with paid delivery. Other regions get none. */
  freeAdminCodes?: string[]
  payAdminCodes?: string[]
  /**
   * Not enough to decide whether goods can be delivered: a region that is in neither the free nor
   * the paid list gets no delivery, even if it isn't named here.
   */
  forbidAdminCodes?: string[]
}

export type MaterialSpecsGoods = {
  id: Id
  saleId: Id
  /** Option values joined by "-", their names joined by ";". */
  specsIds: string
  /**
   * Split this by ";" but `specsIds` by "-". With two options, "2-5" may go with "Red;Large".
   */
  specsName: string
  salePrice: number
  marketPrice: number
  stock: Value
  /** 0 on sale */
  status: Value
  goodsFileIdUrl: string[]
  points?: number
  exchangePrice?: number
  /** 0 redeemable, 1 sold out, 2 a higher level, 3 limit reached, 4 too few points */
  pointsMallSaleStatus?: Value
  /** The period of the limit: 0 for ever, 1 day, 2 week, 3 month, 4 year */
  exchangeCycle?: Value
  exchangeCycleCount?: number
  customerMaxExchange?: number
  nextMembershipLevel?: Value
  nextMembershipLevelName?: string
  nextMembershipLevelNameEn?: string
  nextMembershipLevelNameZh?: string
  /**
   * Optional like the other `next…` fields, so a text about the next level must also work without
   * them.
   */
  nextPoints?: number
  nextExchangePrice?: number
}

export type MaterialSale = {
  id: Id
  saleName: string
  businessId: Id
  businessName: string
  shopLogoFileIdUrl: string[]
  videoFileIdUrl?: string[]
  saleFileIdsUrl: string[]
  shareUrl?: string[]
  goodsDetailUrl?: string[]
  /** Joined by commas. */
  labelNames?: string
  materialSaleProperties?: { propertyName: string; propertyValue: string }[]
  /** 1 mail, 2 self-pickup, 3 both */
  deliveryType: Value
  /** hours */
  deliveryTimeLimit?: number
  logisticsConfig?: LogisticsConfig
  /**
   * Groups are joined by "|" and items by ";". An item is a value and a name joined by ":"; the first item names its
   * group.
   */
  specsIds?: string
  /**
   * The variants that can be bought. Their `specsIds` has another format than the product's field
   * of the same name. If the product has "1:Colour;2:Red;3:Blue|4:Size;5:Large", it offers the
   * groups Colour and Size, and the variant for Red and Large is made of the values 2 and 5, as in
   * "2-5".
   */
  materialSpecsGoodsList: MaterialSpecsGoods[]
  showSaleNumber?: Value
  saleNumber?: Value
  changeThreshold?: Value
  /** For a points product: 1 points, 2 points and cash */
  exchangeType?: Value
}

/**
 * One product variant in the cart. Don't share a check for "on sale" between this type and
 * `MaterialSpecsGoods`: here `saleStatus` 4 means on sale, there `status` 0 does.
 */
export type CartLine = {
  id: Id
  saleId: Id
  goodsId: Id
  businessId: Id
  saleName: string
  specsIds: string
  specsName: string
  goodsFileIdUrl: string[]
  quantity: Value
  stock: Value
  salePrice: number
  marketPrice: number
  totalAmount: Value
  discountAmount?: Value
  afterCouponAmount: Value
  usableCouponFlag: Value
  checkedStatus: 0 | 1
  /** 4 on sale */
  saleStatus: Value
  deliveryType: Value
  materialLogisticsConfig?: LogisticsConfig
  /**
   * A single string, unlike the array of codes in `LogisticsConfig`, so it can't be used to look
   * up an `adminCode`.
   */
  forbidAdminNames?: string
}

/** The cart's lines of one merchant. */
export type ShoppingCartGoods = { businessId: Id; businessName: string; cartGoodsList: CartLine[] }

export type ReceiveAddress = {
  id: Id
  type: string
  userName: string
  phoneAreaCode: string
  phone: string
  provinceCode: string
  provinceName: string
  cityCode: string
  cityName: string
  countyCode: string
  countyName: string
  address: string
  isDefault: 0 | 1
}

/** A province, a city or a county. */
export type AdminRegion = {
  id: Id
  adminCode: string
  adminFullname: string
  adminName: string
  parentAdminCode: string
  /**
   * The same type again for the next level down. It is optional, so code that walks the tree must
   * accept an entry without it.
   */
  children?: AdminRegion[]
}

/**
 * The threshold is optional whatever the flag says. Comparing an amount with a missing threshold
 * gives false.
 */
export type MaterialBusinessConfig = { businessId: Id; freePostageFlag: Value; freePostageThreshold?: number }
export type MaterialBusiness = { base: { businessId: Id; businessName: string; shopLogoFileIdUrl: string[] } }

/** One merchant's part of a new order. */
export type BusinessParam = {
  businessId: Id
  businessName: string
  /** 1 mail, 2 self-pickup */
  expressType: Value
  /**
   * A product's delivery type can be 3, for both ways, but `expressType` knows only 1 and 2. For
   * such a product the customer's choice has to be made first; the value can't be copied across.
   */
  deliveryType: Value
  /**
   * This and the four `sp…` fields are required by the type even if the goods are mailed, so the
   * code that builds the order has to fill them in either case.
   */
  selfPickupStoreId: Id
  spStoreName: string
  spUserName: string
  spAreaCode: string
  spPhone: string
  postageAmount: Value
  orderAmount: Value
  /**
   * Typed as plain objects, so the compiler doesn't check what the entries contain. A renamed or
   * forgotten field goes unnoticed here.
   */
  shoppingCartGoodsList: object[]
}

/**
 * Serves for the delivery of an order and, as `afterExpress`, for goods sent back. It has the
 * names of the regions without their codes, so it can't be checked against the lists in
 * `LogisticsConfig`.
 */
export type MaterialOrderExpress = {
  id?: Id
  receiveUserName: string
  receivePhoneAreaCode: string
  receivePhone: string
  receiveProvinceName: string
  receiveCityName: string
  receiveCountyName: string
  receiveAddress: string
  expressName?: string
  expressNo?: string
}

export type MaterialSaleOrderGoods = {
  id: Id
  saleId: Id
  goodsName: string
  goodsSpecsName: string
  goodsFileIdsUrl: string[]
  videoFileIdUrl?: string[]
  goodsDetailUrl?: string[]
  quantity: Value
  unitPrice: number
  unitPoints?: number
  totalAmount: number
  postageAmount?: number
  orderCouponAmount?: number
  orderAmount: number
  couponDiscountAmount?: number
  payAmount?: number
  payCouponId?: Id
  /**
   * Just enough to show the state of a return. Pass its `id` to
   * `lifeMaterialSaleOrderAfterGetInfo` for the whole record.
   */
  saleOrderAfter?: Pick<SaleOrderAfter, 'id' | 'saleAfterStatus'>
}

export type MaterialSaleOrder = {
  id: Id
  orderNo: string
  /** The same for all orders that were placed together. */
  batchId: Id
  businessId: Id
  businessName: string
  /** 0 paid in cash, else with points */
  saleOrderType: Value
  exchangeType?: Value
  /** a value of MALL_ORDER_STATUS_ARRAY */
  orderStatus: Value
  /** 0 unpaid */
  payStatus: Value
  /** 1 mail, 2 self-pickup */
  expressType: Value
  /** 1 stocking up, 2 ready */
  stockUpStatus?: Value
  stockUpRemark?: string
  /** 1 waiting, 2 picked up */
  selfPickupStatus?: Value
  selfPickupCode?: string
  selfPickupStoreId?: Id
  pickupStore?: Pick<LifeStore, 'storeName' | 'storeAddress' | 'storeContactPhone'>
  spUserName?: string
  spAreaCode?: string
  spPhone?: string
  express?: MaterialOrderExpress
  /** 1 may be sent back */
  refundFlag?: Value
  cancelReason?: string
  totalAmount: number
  postageAmount?: number
  totalUserCouponAmount?: number
  orderAmount: number
  payAmount?: number
  payPoints?: number
  createTime: string
  orderTime: string
  payTime?: string
  expressTime?: string
  finishTime?: string
  materialSaleOrderGoodsList: MaterialSaleOrderGoods[]
}

export type SaleOrderAfter = {
  id: Id
  saleAfterNo: string
  orderId: Id
  saleOrderGoodsIds: string
  /** 1 money back, 2 goods and money back */
  afterType: Value
  /** 0 to 7 */
  saleAfterStatus: Value
  /** The way in which the goods go back: 1 by post, 2 to a store. The back end spells the field like this. */
  experssType?: Value
  /**
   * Belongs to a return to a store, which is `experssType` 2.
   */
  storeId?: Id
  returnLimitTime?: string
  refundReason: string
  refundAmount: Value
  refundPoint?: Value
  refundDescribe?: string
  refundFileIds?: string
  refundFileIdsUrl?: string[]
  checkRefundAmount?: Value
  checkRefundDescribe?: string
  afterExpress?: MaterialOrderExpress
  saleOrderGoodsList: MaterialSaleOrderGoods[]
  saleOrderType: Value
  exchangeType?: Value
  createTime: string
  updateTime: string
  businessName?: string
  expressType?: Value
}

type AfterSaleRequest = Pick<
  SaleOrderAfter,
  'orderId' | 'saleOrderGoodsIds' | 'afterType' | 'refundReason' | 'refundAmount'
> &
  Partial<Pick<SaleOrderAfter, 'refundDescribe' | 'refundFileIds' | 'refundPoint'>>
type SaleQuery = PageQuery & {
  saleName?: string
  typeId?: Id
  businessId?: Id
  distributorId?: Id
  longitude?: Value
  latitude?: Value
}
/**
 * Either a page of orders, filtered if wanted, or all orders of one checkout by their `batchId`,
 * for which no paging is needed.
 */
type OrderQuery = (PageQuery & { payStatus?: Value; orderStatus?: Value }) | { batchId: Id }
/**
 * `checkedStatus` can only be 1, for the ticked lines. Leave it out to set no such filter; the
 * unticked lines can't be asked for alone.
 */
type CartQuery = { checkedStatus?: 1; customerCouponId?: Id; noCouponFlag?: 0 | 1 }
/**
 * Common to the search for coupons and the submission of the order. The search adds the postage
 * and `autoReceiveFlag`.
 */
type OrderAmounts = {
  businessParamList: BusinessParam[]
  customerCouponId?: Id
  receiveAddressId: Id
  totalAmount: Value
  orderAmount: Value
}
/**
 * The literal types allow one item an order, so redeeming two takes two calls. Points and cash
 * both go inside `materialSaleOrderParam`, next to the merchant's part.
 */
type PointsOrder = {
  saleId: Id
  quantity: 1
  orderType: 2
  materialSaleOrderParam: {
    payPoints: number
    orderAmount: Value
    receiveAddressId: Id
    businessParamList: BusinessParam[]
  }
}
/**
 * Only `id` is required: the other fields are optional in `MaterialSaleOrder`, and `Pick` keeps
 * them so. The compiler won't report one that was forgotten.
 */
type PickupChange = Pick<MaterialSaleOrder, 'id' | 'selfPickupStoreId' | 'spUserName' | 'spAreaCode' | 'spPhone'>

/** With `lookAdd` the back end counts the visit. */
type Visit = { lookAdd?: boolean }
export const lifeMaterialSaleList = get<(query?: SaleQuery) => Page<MaterialSaleRow>>('/app/bizLifeMaterialSale/list')
/**
 * `id` fills the placeholder; `visit` is separate and may be left out. Reloading the product with
 * `lookAdd` would count another visit.
 */
export const lifeMaterialSaleGetInfo = get<(id: Id, visit?: Visit) => MaterialSale>(
  '/app/bizLifeMaterialSale/getInfo/:id',
)
/**
 * Answers in the same shape as `lifeMaterialSaleGetInfo`, so the type doesn't tell the two kinds
 * of product apart. The caller has to remember which call it used.
 */
export const pointsMallSaleGetInfo = get<(id: Id, visit?: Visit) => MaterialSale>(
  '/app/bizPointsMallSale/materialSale/getInfo/:id',
)
export const listSaleNameByKeyword = get<(query: { keyword: string }) => string[]>(
  '/app/bizLifeMaterialSale/listSaleNameByKeyword',
)

export const lifeBusinessSelectInfoBySaleId = get<(saleId: Id) => MaterialBusiness>(
  '/app/life/business/selectInfoBySaleId/:saleId',
)
/** Ids joined by commas. */
export const businessConfigListByBusinessId = get<(query: { businessIds: string }) => MaterialBusinessConfig[]>(
  '/app/bizLifeMaterialBusinessConfig/listByBusinessId',
)
/**
 * Can answer null instead of an empty list. The stores come bare here, while
 * `lifeStoreSelectInfoById` puts its store under `base`.
 */
export const lifeStoreSelectByBusinessId = get<
  (query: { businessId: Id; longitude?: Value | null; latitude?: Value | null }) => LifeStore[] | null
>('/app/life/store/selectByBusinessId')
export const lifeStoreSelectInfoById = get<
  (
    id: Id,
    place?: { longitude?: Value; latitude?: Value },
  ) => { base: LifeStore; license?: { licenseFileIdsUrl: string[] } }
>('/app/life/store/selectInfoById/:id')

export const lifeShoppingCartGoodsCount = get<() => number>('/app/bizLifeShoppingCartGoods/count')
/**
 * The rows are merchants, not goods. Three lines from one merchant and one from another make two
 * rows, so count the entries of `cartGoodsList` to get four.
 */
export const lifeShoppingCartGoodsList = get<(query?: CartQuery) => Page<ShoppingCartGoods>>(
  '/app/bizLifeShoppingCartGoods/list',
)
export const lifeShoppingCartGoodsAdd = post<(body: { goodsId: Id; quantity: Value; saleId: Id }) => void>(
  '/app/bizLifeShoppingCartGoods/add',
)
/**
 * Takes an array even for a single change. `id` is the cart line, `goodsId` the variant in it.
 */
export const lifeShoppingCartGoodsEdit = put<(lines: Pick<CartLine, 'id' | 'goodsId' | 'quantity'>[]) => void>(
  '/app/bizLifeShoppingCartGoods/edit',
)
export const lifeShoppingCartGoodsBatchRemove = del<(ids: Id) => void>('/app/bizLifeShoppingCartGoods/batchRemove/:ids')

export const lifeMaterialReceiveAddressList = get<() => ReceiveAddress[]>('/app/bizLifeMaterialReceiveAddress/list')
export const lifeMaterialReceiveAddressGetInfo = get<(id: Id) => ReceiveAddress>(
  '/app/bizLifeMaterialReceiveAddress/getInfo/:id',
  { json: true },
)
/**
 * The typed answer is empty, so load the list again to learn the id of the new address.
 */
export const lifeMaterialReceiveAddressAdd = post<(address: Omit<ReceiveAddress, 'id'>) => void>(
  '/app/bizLifeMaterialReceiveAddress/add',
)
export const lifeMaterialReceiveAddressEdit = put<(address: ReceiveAddress) => void>(
  '/app/bizLifeMaterialReceiveAddress/edit',
)
export const lifeMaterialReceiveAddressRemove = del<(id: Id) => void>('/app/bizLifeMaterialReceiveAddress/remove/:id', {
  json: true,
})

/** The provinces lie below the entry with the code 86. */
export const adminTreeList = get<() => Page<AdminRegion>>('/app/sysAdmin/treeList')

/**
 * Shares its path with `getCouponList`, which is a GET with a short query; this one posts the
 * whole draft order. The discounts hold for that draft, so ask again when the goods, the amounts
 * or the postage change.
 */
export const customerCouponListForOrder = post<
  (order: OrderAmounts & { postageAmount: Value; autoReceiveFlag: 1 }) => OrderCoupon[]
>('/app/sysCustomerCoupon/listForOrder', { changes: false })
/**
 * Goods from several merchants can become several orders. Use `batchId` with
 * `saleOrderSaleHisOrder` to find them all; `id` names just one.
 */
export const saleOrderSubmitOrder = post<(order: OrderAmounts) => { id: Id; batchId: Id }>(
  '/app/material/saleOrder/submitOrder',
)
/**
 * The answer's field is `relatedOrderId`, and there is no `batchId`. Code shared with
 * `saleOrderSubmitOrder` would read undefined from `id`.
 */
export const pointsOrderSubmitOrder = post<(order: PointsOrder) => { relatedOrderId: Id }>(
  '/app/pointsMallSaleOrder/submitOrder',
)

export const saleOrderSaleHisOrder = get<(query?: OrderQuery) => Page<MaterialSaleOrder>>(
  '/app/material/saleOrder/saleHisOrder',
)
export const materialSaleOrderGetInfo = get<(id: Id) => MaterialSaleOrder>('/app/material/saleOrder/getInfo/:id')
export const saleOrderOrderCancel = post<(body: { orderId: Id; cancelReason: string }) => void>(
  '/app/material/saleOrder/orderCancel',
)
/**
 * The id travels in the address, although this is a POST. `saleOrderOrderCancel` sends its order
 * in the body instead, as `orderId`.
 */
export const saleOrderConfirmReceipt = post<(id: Id) => void>('/app/material/saleOrder/confirmReceipt?id=:id', {
  json: true,
})
export const saleOrderUpdatePickupInfo = post<(pickup: PickupChange) => void>(
  '/app/material/saleOrder/updatePickupInfo',
)
export const lifeMaterialOrderExpressEdit = put<(express: MaterialOrderExpress) => void>(
  '/app/bizLifeMaterialOrderExpress/edit',
)

export const lifeMaterialSaleOrderAfterList = get<(query?: PageQuery) => Page<SaleOrderAfter>>(
  '/app/bizLifeMaterialSaleOrderAfter/list',
)
export const lifeMaterialSaleOrderAfterGetInfo = get<(id: Id) => SaleOrderAfter>(
  '/app/bizLifeMaterialSaleOrderAfter/getInfo/:id',
)
/** The new request's id comes in `msg`. */
export const lifeMaterialSaleOrderAfterAdd = post<(body: AfterSaleRequest) => void>(
  '/app/bizLifeMaterialSaleOrderAfter/add',
)
/**
 * Wants the whole request, not just its id, so the record must have been loaded before it can be
 * cancelled.
 */
export const lifeMaterialSaleOrderAfterCancelAfter = put<(request: SaleOrderAfter) => void>(
  '/app/bizLifeMaterialSaleOrderAfter/cancelAfter',
)
/**
 * For goods that go back by post. `id` is that of the return request, not of the order, and the
 * carrier's name and the parcel number are both required.
 */
export const lifeMaterialSaleOrderAfterSubmitExpress = put<
  (body: { id: Id; expressName: string; expressNo: string }) => void
>('/app/bizLifeMaterialSaleOrderAfter/submitExpress')
