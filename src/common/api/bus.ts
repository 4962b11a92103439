import { get, type Id, post, type Value } from './call'
import type { PayConfigResult } from './pay'

export type CharterBusOrder = {
  /** 200 unpaid, up to 235 */
  status: number
  /** 6 for a new hire. Any other number renews an earlier one. */
  orderType: number
  orderId: Id
  amount: Value
  createTime: string
  payTime?: string
  useTime: string
  useDay: number
  address: string
  toAddress: string
  attrName: string
  brandName: string
  merchantName: string
  merchantId: Id
  orderEvaluation?: { desc: string; createTime: string }
  charterBusInfo: {
    lat: Value
    lon: Value
    driverName?: string
    carNumber?: string
    driverPhone?: string
    isCallOther: number
    passengerName: string
    passengerAreaCode: string
    passengerPhone: string
    passengerRemark?: string
  }
  /** The hours and kilometres of one day. */
  charterBusPackage: { time: number; kilometres: number }
  charterBusCost: { amount: Value; externalPrice: Value; externalNightPrice: Value; externalHolidayPrice: Value }
}

/** The fee in percent for a cancellation from `timeE` to `timeS` hours before the pick-up. */
export type CancelFeeRule = { timeS: number; timeE: number; cost: number }

/** `aptitude` is a picture of the merchant's licence. */
export type CharterBusMerchant = { name: string; aptitude: string }

export type CharterBusRequest = {
  orderType: 6
  lat: Value
  lon: Value
  address: string
  toLat: Value
  toLon: Value
  toAddress: string
  useTime: string
  useDay: number
  productId: Id
  carId: Id
  isCallOther: number
  passengerAreaCode: string
  passengerPhone: string
  passengerName: string
}

export const charteredBus = get<(order: { id: Id }) => CharterBusOrder>('/app/charterBus/order/:id')
export const merchantDetails = get<(merchant: { id: Id }) => CharterBusMerchant>('/app/charterBus/merchant/:id')
/** "serviceRule" gives the fees of a cancellation, "payTimeLimit" the minutes in which an order can be paid. */
export const getConfigByKey = get<(query: { searchKey: 'serviceRule' | 'payTimeLimit' }) => CancelFeeRule[] | Value>(
  '/app/charterBus/getConfigByKey',
)
export const calculatedAmount = post<(request: CharterBusRequest) => { amount: Value }>(
  '/app/charterBus/order/calculatedAmount',
  { changes: false },
)
export const submitaa =
  post<(request: CharterBusRequest & { amount: Value; passengerRemark?: string }) => { charterBusId: Id }>(
    '/app/charterBus/order/submit',
  )
export const charteredCancel = post<(body: { searchId: Id; search: string }) => void>('/app/charterBus/order/cancel')
export const charterBusPayConfig = get<
  (query: { searchId: Id; searchType: number; search?: string }) => PayConfigResult
>('/app/charterBus/order/payConfig')
