/*
 * Declares the back-end calls around benefit packages and the shapes they send and answer with.
 * Where a purchase stays in the app, `createBenefitPackageOrder` answers with the
 * `BenefitPackageOrder` for the cashier, and the `platformOrderId` in it is what
 * `queryBenefitPackageOrder` takes to read the payment. The calls come from `get` and `post`,
 * which put a single id into the path and send an object as query or JSON body.
 */
import { get, type Id, type Page, type PageQuery, post, type Value } from './call'
import { type Coupon, type CouponTerms, customerCouponPage } from './coupon'

export type BenefitPackage = {
  id: Id
  packageName: string
  /** 1 on sale, 2 sold out */
  packageStatus: Value
  /** MOP */
  salePrice: Value
  originalPrice: Value
  effectiveDay: number
  /** The number that one customer may buy; -1 for any number. */
  limitNumber: number
  payCount: number
  rules: string
  bizLifeBenefitPackageCoupons: CouponTerms[] | null
}

/**
 * Lies directly on each row of the customer's list, but under
 * `customerCouponBenefitPackageDetails` in the details of one purchase.
 */
export type Purchase = {
  createTime: string
  validBeginTime: string
  validEndTime: string
  useStatus: Value
  useStatusDesc: string
}
export type CustomerBenefitPackage = Purchase & { id: Id; packageName: string; purchaseAmount: Value }
export type BenefitPackagePurchase = {
  bizLifeBenefitPackagePage: BenefitPackage
  customerCouponBenefitPackageDetails: Purchase & { orderNo: string; customerPhone: string }
}

/** The query that opens the cashier. */
export type BenefitPackageOrder = { orderType: string; orderId: Id; platformOrderId: Id }

export type TravelOrder = {
  payAmount: Value
  orderTime: string
  orderStatus: Value
  userPayCouponId?: Id
  userPayCouponAmount?: Value
  userCouponAmount?: Value
}

export const queryBenefitPackageList = get<(query: PageQuery) => Page<BenefitPackage>>(
  '/app/bizLifeBenefitPackage/page',
)
export const queryBenefitPackageInfo = get<(id: Id) => BenefitPackage>('/app/bizLifeBenefitPackage/info/:id')
/** Any setting by its key; the value comes as text in `msg`. */
export const queryBenefitPackageSwitch = get<(key: string) => void>('/app/config/configKey/:key')

/** Where the answer names an `h5Url`, the package is bought on that web page. Otherwise the app orders it. */
export const createBenefitPackageBuy = post<(body: { packageId: Id }) => { h5Url?: string } | null>(
  '/app/bizCustomerBenefitPackage/buy',
)
/**
 * The id fills `:packageId`, so this POST goes out without a body, unlike
 * `createBenefitPackageBuy`, which sends its object as JSON.
 */
export const createBenefitPackageOrder = post<(packageId: Id) => BenefitPackageOrder>(
  '/app/bizLifeBenefitPackage/order/:packageId',
)
/**
 * A POST that just reads, hence `changes: false`: it counts in `lookUps` while it runs and doesn't
 * make another page load again when it ends.
 */
export const queryBenefitPackageOrder = post<
  (platformOrderId: Id) => { orderAmount: Value; orderTime: string; payStatus: Value }
>('/app/bizLifeBenefitPackage/getOrder/:platformOrderId', { changes: false })

export const queryCustomerBenefitPackage = get<(query: PageQuery) => Page<CustomerBenefitPackage>>(
  '/app/bizCustomerBenefitPackage/page',
)
export const queryCustomerBenefitPackagBuyDetails = get<(id: Id) => BenefitPackagePurchase>(
  '/app/bizCustomerBenefitPackage/buy-details/:id',
)
/**
 * The same function as `customerCouponPage`, so a change to that call's path or options takes
 * effect here too.
 */
export const queryUserBenefitPackage = customerCouponPage
/**
 * Takes a coupon's id and brings a `Coupon`, not a package.
 */
export const queryBenefitPackageInfoById = get<(couponId: Id) => Coupon>('/app/sysCouponInfo/info/:couponId')

/**
 * This call and the next are also chosen by their names at run time, so a rename must cover those
 * strings too.
 */
export const queryTravelInfoOrder = get<(id: Id) => TravelOrder>('/app/charter/travelCharterOrder/info/:id')
export const queryTravelCharterOrderSurcharge = get<(id: Id) => { payAmount: Value; payStatus: Value }>(
  '/app/charter/travelCharterOrderSurcharge/info/:id',
)
