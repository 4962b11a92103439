import { get, type Id, type Page, type PageQuery, post, type Value } from './call'
import { apiNeeds } from './needs'

export type PurchaseOrderListItem = {
  id: Id
  saleId: Id
  /** 1 a group sale, 2 a flash sale, else a booth sale */
  orderType: Value
  boothFlashId?: Id
  /** a code of PURCHASE_ORDER_STATUS */
  orderStatus: number
  saleName: string
  saleFileIdsUrl: string[]
  createTime: string
  quantity: number
  orderAmount: Value
}

/** Flags are 1 for yes. */
export type SaleGoodsExtent = {
  /** 1 the day of use is chosen when buying, 2 it is booked later */
  isNeedBook?: Value
  /** 1: the passenger also chooses a time slot, one of `canUseTimes` (joined by commas) */
  canUse?: Value
  canUseTimes?: string
  /** The first day of use, in days from today. */
  earliestDay?: Value
  lastDay?: Value
  /** "HH:mm". After this time `deferDay` counts in place of `earliestDay`. */
  deferTime?: string
  deferDay?: Value
  lastSelectDate?: string
  /** 0: not on weekends and holidays */
  weekUse?: Value
  holidayUse?: Value
  excludeDateFlag?: Value
  isLimitPurchase?: Value
  limitPurchaseValue?: Value
  contactsUser?: Value
  contactsCard?: Value
  contactsEmail?: Value
  contactsBirthdayFlag?: Value
  contactsGuardianFlag?: Value
  multiContactsFlag?: Value
  /** 0 without an end, 1 on the day of purchase, 2 some days after it, 3 a period, 4 the chosen day */
  validPeriod?: Value
  validPeriodValues?: Value
  validPeriodBeginTime?: string
  validPeriodEndTime?: string
  advanceDay?: Value
  isNeedSure?: Value
  sureHour?: Value
  sureBeginTime?: string
  sureEndTime?: string
  noUseRefund?: Value
  refundTimeLimitFlag?: Value
  refundTimeLimit?: Value
  isApplyRefund?: Value
  isAutoRefund?: Value
  /** 1: the day of use may be changed in the app. */
  appModify?: Value
  /** 1: a visit is reserved in the app. */
  isPreBook?: Value
  /** For a booking at a shop: days from today, time slots joined by commas, and minutes between arrivals. */
  earlyBookDate?: Value
  lastBookDate?: Value
  bookTimes?: string
  bookTimesInterval?: Value
}

/** `type` 1 closes the day, 2 and 3 one slot of it. */
export type ExcludeDate = { excludeDate: string; type: Value; excludeTimeSlot?: string }

export type TravelerContact = {
  contactName: string
  contactFirstName: string
  contactLastName: string
  cardType?: string
  cardNo?: string
  contactBirthday?: string
  contactGuardian?: string
  contactGuardianFirstName?: string
  contactGuardianLastName?: string
}

export type PurchaseTicket = Partial<TravelerContact> & {
  /** the voucher's number */
  ticket: string
  /** 0 to use, 1 used, 2 refunding, 3 refunded */
  status: number
  factAmount?: number
  confirmCode?: string
  bookUseStoreId?: Id
  bookUseDate?: string
  bookUseTime?: string
  /** Area code and number in one. */
  contactPhone?: string
  contactEmail?: string
}

export type PurchaseOrder = {
  id: Id
  orderNo: string
  /** a code of PURCHASE_ORDER_STATUS */
  orderStatus: number
  orderType: number
  orderAmount: number
  totalUserCouponAmount?: number
  createTime: string
  orderTime: string
  payTime?: string
  payType?: number
  transactionNo?: string
  customerPhone: string
  remark?: string
  useDate?: string
  useTime?: string
  bookUseDate?: string
  expirationTime?: string
  /** Empty until the vouchers are issued. */
  qrCodeFile?: string
  saleName?: string
  orderGoods: {
    goodsId: Id
    saleId: Id
    boothFlashId?: Id
    saleName: string
    goodsName: string
    saleFileIdsUrl: string[]
    quantity: number
    totalAmount: number
    orderAmount: number
    excludeDates?: ExcludeDate[]
  }
  saleGoods: { saleName: string; serviceNames: string; saleFileIdsUrl: string[] }
  saleGoodsExtent: SaleGoodsExtent
  ticket: PurchaseTicket[]
}

export type GoodsInfo = {
  goods: {
    goodsFileIdsUrl: string[]
    videoFileIdsUrl?: string[]
    /** URI-encoded HTML */
    goodsDetail: string
    remark?: string
    userTime?: string
    userNumber?: string
    bookInfo?: string
    purchaseNotes?: string
    userRule?: string
    prompt?: string
    /** 0 never runs out */
    stockType: Value
  }
  goodsParams: { titleName: string; params: { content: string; countNumber: Value; price: Value }[] }[]
}

export type LifeStore = {
  id: Id
  storeName: string
  storeAddress: string
  storeFileIdsUrl?: string[]
  /** metres */
  distance?: number
  businessTime: string
  storeContactPhone: string
  latitude: number
  longitude: number
  storeProvince?: string
  storeCity?: string
  storeDistrict?: string
}

export type LifeBooth = {
  id: Id
  boothType: Value
  boothLogoFileIdUrl: string[]
  /** 1 a web page, 2 the booth's deals, 3 another app */
  redirectType: Value
  redirectUrl?: string
  packName?: string
  downLink?: string
  appName?: string
}

export type AnchorPoint = {
  anchorPointType: 'GROUP_SALE' | 'BOOTH_SALE' | 'FLASH_SALE' | 'MATERIAL_SALE'
  saleGoodsIds: Id[]
}

type OrderQuery = PageQuery & { customerId?: Id; orderStatus?: Value }

export type RefundRequest = {
  orderId: Id
  orderNo: string
  ticketNumber: number
  refundAmount: Value
  refundReason: Value
  refundRemark: string
  /** Joined by commas. */
  ticketIds: string
}

export type TicketBooking = Partial<TravelerContact> & {
  orderId: Id
  goodsId: Id
  useStoreId: Id
  useDate: string
  useTime?: string
  bookNum: number
  ticketNos: string[]
  contactList?: TravelerContact[]
  contactPhone?: string
  contactEmail?: string
}

export type PurchaseReservation = Record<'bookDate' | 'bookTime' | 'name' | 'phone' | 'remark' | 'orderNo', string> & {
  orderId: Id
  bookStore: Id
}

export const groupPurchaseOrderList = get<(query?: OrderQuery) => Page<PurchaseOrderListItem>>(
  '/app/life/saleOrder/saleHisOrder',
)
export const getLifeOrderInfo = get<(orderId: Id) => PurchaseOrder>('/app/life/saleOrder/getInfo/:orderId')
export const getGoodsInfo = get<(goodsId: Id) => GoodsInfo>('/app/life/common/getGoodsInfo/:goodsId')
/** The stores where the order can be used, with their times. */
export const getStoreInfo = get<(orderId: Id) => LifeStore[]>('/app/life/saleOrder/getStoreInfo/:orderId')
export const getUseTimeRange = get<(orderId: Id) => string[]>('/app/life/saleOrder/getUseTimeRange/:orderId')

export const orderCancel = post<(body: { orderId: Id; cancelReason: Id }) => void>('/app/life/saleOrder/orderCancel')
export const orderRefund = post<(body: RefundRequest) => void>('/app/life/saleOrder/orderRefund')
export const changeTicketUseTime = post<(body: TicketBooking) => void>('/app/life/saleOrder/submitTicketUseTime')
export const orderBook = post<(body: PurchaseReservation) => void>('/app/life/saleOrder/orderBook')

export const getBoothList = get<(query: { boothType: Value }) => LifeBooth[]>('/app/life/bizLifeBooth/getBoothList')
export const listSaleNameByKeyword = get<(query: { keyword: string }) => string[]>(
  '/app/life/bizLifeGroup/listSaleNameByKeyword',
)

const saveAnchorPoint = post<(body: [AnchorPoint]) => void>('/app/life/anchor/point/anchorPointSave', {
  notShowErr: true,
  changes: false,
})
/** Reports which cards were seen. A lost report is of no concern to the passenger. */
export function anchorPointSave(points: [AnchorPoint]) {
  if (apiNeeds.isLogin()) return saveAnchorPoint(points)
}
