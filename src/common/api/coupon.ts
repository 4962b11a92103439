import { get, type Id, type Page, type PageQuery, post, type Value } from './call'

/** An offer to claim, or a coupon that the customer holds. */
export type Coupon = {
  /** The id of an offer's definition, or of the customer's own coupon. */
  id: Id
  /** The id of the definition behind a held coupon. */
  couponId?: Id
  couponName: string
  /** 1 an amount off, 2 a share of the price */
  couponType: Value
  /** MOP, or the share that is paid: 0.8 pays 80 % */
  discountValue: Value
  /** The smallest order in MOP for which the coupon may be used; nothing or 0 for any. */
  fullAmount?: Value
  /** 1: no more than `discountCap` MOP off */
  discountCapFlag?: Value
  discountCap?: Value
  /** 1 everywhere, 2 some businesses, 3 some goods, 4 some payment channels, 5 some stores */
  applicableScope: Value
  /** Codes joined by commas, here and in the next three lists. */
  applicableValue?: string
  subApplicableValue?: string
  limitBusiness?: string
  limitSubBusiness?: string
  /** For a payment coupon: 0 any order, 1 some businesses, 2 some goods, 3 some merchants */
  limitFlag?: Value
  /** Line breaks are written as two characters, "\n". */
  ruleContent?: string
  /** The number of equal coupons in this record; reward lists call it `couponNum`. */
  couponNumber?: number
  couponNum?: number
  /** For an offer: 1 to claim, 2 claimed, 3 sold out */
  receiveStatus?: Value
  /** For an offer of mall goods: its worth in a few words. */
  discountTypeStr?: string
  /** Present if the customer already holds the offered coupon. */
  receivedValidEndTime?: string
  validBeginTime?: string
  validEndTime?: string
  ticketNo?: string
  ticketQrCode?: string
}

/** A coupon without its id, as the entries of a package have it. */
export type CouponTerms = Omit<Coupon, 'id'>

/** A held coupon, with what it is worth for the order at hand. */
export type OrderCoupon = Coupon & {
  available: boolean
  discountAmount: Value
  orderTotalAmount?: Value
  /** 1 below the threshold, 2 not for this business, 3 nor goods, 4 nor merchant */
  unavailableReason?: Value
  thresholdDifference?: Value
}

/** A coupon of some payment channels; `applicableValue` names them. */
export type PayCoupon = Pick<OrderCoupon, 'id' | 'available' | 'fullAmount' | 'applicableValue' | 'discountAmount'>

type GoodsQuery = { saleId: Id; goodsId: Id; applicableValue: 'SALE' | 'SHOP'; goodsAmount: Value; businessId?: Id }

export type OrderCouponQuery = { autoReceiveFlag: 1; businessType: string } & (
  | { orderId: Id; orderNo: string }
  | { orderType: Value; quantity: number; saleGoodsId: Id; saleId: Id; useDate?: string }
)

type PayCouponQuery = {
  businessType?: string
  orderId: Id
  couponAmount?: Value
  goodsId?: Id
  saleId?: Id
  subBusinessType?: string
}

/** `isPackage`: 1 from benefit packages, 2 others, none for all */
export type HeldCouponQuery = PageQuery & { statusType: 1 | 3 | 4; isPackage?: Value }

export const couponPageForReceive = get<(query: PageQuery & { businessId?: Id }) => Page<Coupon>>(
  '/app/sysCouponInfo/pageForReceive',
)
export const couponReceiveCoupon = post<(body: { couponId: Id; receiveType?: 2 }) => void>(
  '/app/sysCouponInfo/receiveCoupon',
)
/** `statusType`: 1 usable, 3 expired, 4 used */
export const customerCouponPage = get<(query: HeldCouponQuery) => Page<Coupon>>('/app/sysCustomerCoupon/page')
export const customerCouponUsableCount = get<(query?: { isPackage?: Value }) => number>(
  '/app/sysCustomerCoupon/usableCount',
)
export const customerCouponDetail = get<(id: Id) => Coupon>('/app/sysCustomerCoupon/detail/:id')

/** The best coupon comes first in each of these lists. */
export const listGoodsUsableCoupon = get<(query: GoodsQuery) => Coupon[]>('/app/sysCouponInfo/listGoodsUsableCoupon')
export const getCouponList = get<(query: OrderCouponQuery) => OrderCoupon[]>('/app/sysCustomerCoupon/listForOrder')
export const getPayCoupon = get<(query: PayCouponQuery) => PayCoupon[]>('/app/sysCustomerCoupon/listForPay')

/** `isAutoChoose` 1 takes the best coupon without asking. */
export const couponChooseRule = get<(query: { businessType: string }) => { isAutoChoose: Value }>(
  '/app/sysCouponChooseRule/getByBusinessType',
)
export const activityCouponStatus = get<() => { id: Id; receiveStatus: Value; nowDate: string }>(
  '/app/sysCouponInfo/getForAppletActivity',
  { notShowErr: true },
)

/** Grants the coupons that are due at sign-in, and lists them. */
export const getLoginCoupon = get<() => Coupon[] | null>('/app/sysCouponInfo/receiveLoginCoupon')
/** The coupons that the customer has won by orders since the last call. */
export const getCouponListForOrder = get<(query: { businessType: 'CALL' | 'SALE' | 'SHOP' }) => Coupon[] | null>(
  '/app/sysCustomerCoupon/listForNotify',
)
