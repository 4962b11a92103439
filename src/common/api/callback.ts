import { type Call, type Id, type Value, get, post } from './call'
import type { ExpressOrder, ExpressOrderSubmit, ExpressPriceConfig, NewExpressOrder } from './coach'
import type { NoticeItem } from './notice'
import type { PayChannel, PayConfigResult } from './pay'

export type CharterBusOrder = {
  /** 200 unpaid, up to 235 */
  status: number
  /** 6; anything else renews an earlier hire */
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
  /** A day's hours and kilometres. */
  charterBusPackage: { time: number; kilometres: number }
  charterBusCost: { amount: Value; externalPrice: Value; externalNightPrice: Value; externalHolidayPrice: Value }
}

/** What a cancellation from `timeE` to `timeS` hours before the pick-up costs, in percent. */
export type CancelFeeRule = { timeS: number; timeE: number; cost: number }

/** `aptitude` is a picture of its licence. */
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

type Shape = (data: never) => unknown
type Reject = (reason: unknown) => void
type CallbackCall<Form extends Shape> = (
  data: Parameters<Form>[0],
  resolve?: (reply: Awaited<ReturnType<Call<Form>>>) => void,
  reject?: Reject,
) => void
type CallbackRequest = { method: string; url: string; data: object; resolve?: (reply: never) => void; reject?: Reject }

const nothing = () => {}

/** The outcome goes to one of the callbacks; no promise comes back. */
export function requestWithCallbacks({
  method,
  url,
  data,
  resolve = nothing,
  reject = nothing,
}: CallbackRequest): void {
  const call = method.toUpperCase() === 'POST' ? post : get
  call<(data: object) => unknown>(url)(data).then(resolve as (reply: unknown) => void, reject)
}

// @__NO_SIDE_EFFECTS__
function line<Form extends Shape>(method: 'GET' | 'POST', url: string): CallbackCall<Form> {
  return (data, resolve, reject) => requestWithCallbacks({ method, url, data, resolve, reject })
}

export const charteredBus = line<(data: { id: Id }) => CharterBusOrder>('GET', '/app/charterBus/order/:id')
export const merchantDetails = line<(data: { id: Id }) => CharterBusMerchant>('GET', '/app/charterBus/merchant/:id')
/** "serviceRule" gives the fees of a cancellation, "payTimeLimit" the minutes in which an order can be paid. */
export const getConfigByKey = line<(data: { searchKey: 'serviceRule' | 'payTimeLimit' }) => CancelFeeRule[] | Value>(
  'GET',
  '/app/charterBus/getConfigByKey',
)
export const calculatedAmount = line<(data: CharterBusRequest) => { amount: Value }>(
  'POST',
  '/app/charterBus/order/calculatedAmount',
)
export const submitaa = line<
  (data: CharterBusRequest & { amount: Value; passengerRemark?: string }) => { charterBusId: Id }
>('POST', '/app/charterBus/order/submit')
export const charteredCancel = line<(data: { searchId: Id; search: string }) => void>(
  'POST',
  '/app/charterBus/order/cancel',
)
export const charterBusPayConfig = line<
  (data: { searchId: Id; searchType: number; search?: string }) => PayConfigResult
>('GET', '/app/charterBus/order/payConfig')
export const evaluationSuubmit = line<(data: { orderId: Id; starLevel: number; desc: string }) => void>(
  'POST',
  '/app/order/evaluation/submit',
)

export const payConfigList = line<(data: object) => PayChannel[]>('GET', '/app/pay/configList')
/** The signature comes in `msg`. */
export const taiFungSign = line<(data: { prepayId: string }) => void>('POST', '/app/pay/taiFung/sign')
export const serviceDetail = line<(data: { id: Id }) => NoticeItem>('GET', '/app/notice/service/:id')

export const getConfigList = line<(data: object) => ExpressPriceConfig[]>(
  'GET',
  '/app/sysOrderExpressPriceConfig/getConfigList',
)
export const orderSubmitExpress = line<(data: ExpressOrderSubmit) => NewExpressOrder>(
  'POST',
  '/app/express/order/submitExpress',
)
export const expressOrder = line<(data: { id: Id }) => ExpressOrder>('GET', '/app/express/order/:id')
