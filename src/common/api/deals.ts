import { get, type Id, type Page, type PageQuery, post, type Value } from './call'
import type { ExcludeDate, LifeBooth, LifeStore, SaleGoodsExtent, TravelerContact } from './purchase'

/** A row of a deal list; flags are 1 for yes, times the server's texts. */
export type SaleListItem = {
  id: Id
  /** Name and pictures of the kind of sale to which the deal belongs. */
  saleName?: string
  boothSaleName?: string
  flashSaleName?: string
  saleFileIdsUrl?: string[]
  boothFileIdsUrl?: string[]
  flashFileIdsUrl?: string[]
  /** Joined by commas. */
  labelNames?: string
  priceTitle?: string
  salePrice: Value
  marketPrice: Value
  /** 1: this price is only the lowest of several. */
  isBeginPrice?: Value
  hasStock?: boolean | Value
  /** 0 no coupon applies */
  usableCouponFlag?: Value
  showSaleNumber?: Value
  storeRegion?: string
  storeAddress?: string
  /** Metres, if the query named a place. */
  distance?: number
  /** The server's time. */
  timestamp?: number
  /** 1: the sale is announced from `preheatTime` on. */
  isPreheat?: Value
  preheatTime?: string
  /** 0 the price is a secret until the sale begins */
  preheatPriceFlag?: Value
  saleBeginTime?: string
  saleEndTime?: string
  /** 1: the time until the sale's end is shown from `remindTime` on. */
  isRemindClose?: Value
  remindTime?: string
}

type WeekDay = 'monday' | 'tuesday' | 'wednesday' | 'thursday' | 'friday' | 'saturday' | 'sunday'

/** One package of a deal. A date's price comes before a weekday's price, and a weekday's price before `marketPrice`. */
export type SaleGoodsSpec = Partial<Record<`${WeekDay}Price`, Value>> & {
  id: Id
  saleId?: Id
  flashSaleId?: Id
  boothSaleId?: Id
  goodsId: Id
  appShowName: string
  hasStock: boolean
  minPrice: Value
  marketPrice: Value
  salePriceList?: { saleDate: string; salePrice: Value }[]
  excludeDates?: ExcludeDate[]
}

type SaleTimes =
  | 'timestamp'
  | 'isPreheat'
  | 'preheatTime'
  | 'preheatPriceFlag'
  | 'saleBeginTime'
  | 'saleEndTime'
  | 'isRemindClose'
  | 'remindTime'

export type SaleDetail = {
  base: Pick<SaleListItem, SaleTimes | 'saleName' | 'boothSaleName' | 'flashSaleName' | 'priceTitle'> & {
    /** Joined by commas, as are the stores. */
    serviceNames?: string
    storeIds?: string
    businessId: Id
    /** 0 and 5 are off sale */
    saleStatus: Value
  }
  baseExtent: SaleGoodsExtent
  goods: SaleGoodsSpec[]
  flash?: { boothStatus: Value }
  isLimitSale?: boolean
  isBeginPrice?: Value
}

/** `boothStatus`: 0 about to start, 1 under way, 2 over */
export type FlashSession = { id: Id; sessionTime: string; sessionEndTime: string; boothStatus: Value }

export type GoodsType = {
  id: Id
  parentPath?: string
  typeNameZhHant: string
  typeNameZhHans: string
  typeNameEn: string
  children?: GoodsType[]
}
export type SearchKeyword = { id: Id; searchKeyZhHant: string; searchKeyZhHans: string; searchKeyEn: string }

/** A store in a deal's record, where its id has another name. */
export type SaleStore = Omit<LifeStore, 'id'> & { storeId: Id }

export type LifeBoothDetail = LifeBooth & {
  boothName: string
  boothShareContent?: string
  boothShareFileIdUrl?: string[]
  boothTopFileIdUrl?: string[]
}
export type LifeBusiness = {
  base: { businessName: string; shopLogoFileIdUrl: string[] }
  license?: { licenseFileUrl: string[] }
}

/** `orderType` is a value of BUSINESS_ORDER_TYPE_ARRAY; `indexShowFlag` 1 asks for the home tab's deals. */
export type SaleListQuery = PageQuery & {
  orderType?: Value
  saleName?: string
  boothSaleName?: string
  typeId?: Id
  flashId?: Id
  boothId?: Id
  businessId?: Id
  storeId?: Id
  distributorId?: Id
  indexShowFlag?: 1
  longitude?: Value
  latitude?: Value
}

/**
 * `type`: 1 the keywords that take turns in the search field, 2 hot tags, 3 the search page's keywords. `appType` is 1
 * for iOS here.
 */
export type KeywordQuery = { type: 1 | 2 | 3; versionNo: string; appType: 1 | 2; businessType: 'LIFE' | 'SHOP' }
type SaleList = (query: SaleListQuery) => Page<SaleListItem>
type SaleInfo = (query: { saleId: Id; flashId?: Id }) => SaleDetail

export type PurchaseOrderSubmit = Partial<TravelerContact> & {
  quantity: number
  /** Market price, sale price, what the deal saves, what is paid in the end. */
  amount: Value
  totalAmount: Value
  discountAmount: Value
  orderAmount: Value
  unitPrice: Value
  userCouponId: Id
  userCouponAmount: Value
  boothFlashId: Id
  businessId: Id
  distributorId?: Id
  saleGoodsId: Id
  saleId: Id
  goodsId: Id
  isNeedBook: number
  useDate?: string
  useStoreId?: Id
  useTime?: string
  /** 1 a group sale, 2 a flash sale, 3 a booth sale */
  orderType: Value
  remark: string
  contactList?: TravelerContact[]
  contactPhone?: string
  contactEmail?: string
}

export const groupSaleList = get<SaleList>('/app/life/bizLifeGroup/groupSaleList')
export const flashSaleList = get<SaleList>('/app/life/bizLifeFlash/flashSaleList')
export const boothSaleList = get<SaleList>('/app/life/bizLifeBooth/boothSaleList')
export const getSessionList = get<() => FlashSession[]>('/app/life/bizLifeFlash/getSessionList')

export const groupSaleInfo = get<SaleInfo>('/app/life/bizLifeGroup/getInfo')
export const flashSaleInfo = get<SaleInfo>('/app/life/bizLifeFlash/getInfo')
export const boothSaleInfo = get<SaleInfo>('/app/life/bizLifeBooth/getInfo')
export const getGoodsStock = get<
  (query: { hasStock: 1; goodsId: Id; storeId?: Id }) => { stockDate: string; stockNumber: number }[]
>('/app/life/goodStock/getGoodsStock')
export const getBoothDetail = get<(id: Id) => LifeBoothDetail>('/app/life/bizLifeBooth/getBoothDetail/:id')

/** The categories under a node; without a query those of the deals, which lie below the first entry. */
export const goodsTypeSelect = get<(query?: { parentId: Id }) => GoodsType[]>('/app/life/goodsType/goodsTypeSelect')
export const getSearchKeyList = get<(query: KeywordQuery) => SearchKeyword[]>('/app/life/common/getSearchKeyList')
export const selectBusinessById = get<(businessId: Id) => LifeBusiness>('/app/life/business/selectInfoById/:businessId')
/** Ids joined by commas. */
export const selectByStoreIds = get<(query: { storeIds: string; longitude: Value; latitude: Value }) => SaleStore[]>(
  '/app/life/store/selectByStoreIds',
)

export const submitPurchaseOrder = post<(order: PurchaseOrderSubmit) => { id: Id }>('/app/life/saleOrder/submitOrder')
