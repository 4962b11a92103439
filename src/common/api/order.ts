import { get, type Id, type Page, type PageQuery, post, type Value } from './call'
import type { ExpressLeg, ExpressOrder } from './coach'
import type { OrderEvaluation } from './taxi'

/** A business line of the home grid and of the orders tab. */
export type AppBusinessConfig = {
  id: Id
  businessCode: string
  /** An app path or a web address. */
  indexLink: string
  orderDetailUrl?: string
  indexNameZhHant: string
  indexNameZhHans: string
  indexNameEn: string
  indexLogo: string
  superscriptIcon?: string
  historyLink: string
  historyNameZhHant: string
  historyNameZhHans: string
  historyNameEn: string
  remindNum?: number
  /** The number of orders in each state. */
  remindNumMap?: Record<string, number>
}

/** Taxi orders (types 1 to 3) have `orderId` and `detail`, the others `id`, `orderNo` and `appEname`. */
export type UnfinishedOrder = {
  /** 8 the ordinary-taxi service */
  orderType: Value
  status: Value
  orderId?: Id
  detail?: { id: Id; telecallOrderNo: string }
  id?: Id
  orderNo?: string
  /** a `businessCode` */
  appEname?: string
}

export type TaxiOrderListItem = {
  id: Id
  orderType: 1 | 2 | 3
  status: number
  amount: Value
  orderEvaluation?: OrderEvaluation | null
  detail: {
    id: Id
    orderId: Id
    telecallOrderNo: string
    useTime?: string
    address?: string
    toAddress: string
    isOpenGetOffAddress: Value
    isCallOther: number
  }
}

export type ExpressOrderListItem = {
  /** 4 one way, 5 return */
  orderType: 4 | 5
  status: number
  amount: Value
  detail: { expressInfoList: (ExpressLeg & { expressId: Id })[]; expressPassengerList: { type: number; num: number }[] }
}

export type OrderLabel = {
  id: Id
  labelType?: Value
  labelValue?: Value
  zhTwText: string
  zhChText: string
  enText: string
}

export type PointsMallOrder = {
  id: Id
  /** 1 a coupon, 2 goods, 3 a sale item */
  orderType: Value
  totalAmount: Value
  orderTime: string
  /** 1 paid */
  payStatus: Value
}

/** `searchType`: 1 taxi rides, 3 coach trips. */
type OrderQuery = PageQuery & { searchType?: number; searchStatus?: Value; linkUrl?: string }
type BusinessQuery = { appVersion: string } & ({ indexShow: 1 } | { historyShow: 1 })

export const queryUnfinishOrderList = get<(query: { searchType: 1 }) => Page<UnfinishedOrder>>(
  '/app/livery/queryUnfinishOrderList',
)
export const orderTabConfig = get<(query: BusinessQuery) => AppBusinessConfig[]>('/app/sysAppBusinessConfig/list', {
  notShowErr: true,
})
export const isKestoLine = ({ businessCode }: AppBusinessConfig) => ['KESTO', 'Kesto'].includes(businessCode)
export const orderList = get<(query: OrderQuery) => Page<TaxiOrderListItem | ExpressOrderListItem>>('/app/order/list')
/** Rides that only the dispatch system still keeps. Open them with `historyOrder` 1. */
export const tolvikOrderList = get<(query: OrderQuery) => Page<TaxiOrderListItem>>('/app/livery/tolvikOrderList')

export const getHKMOExpressOrderInfo = get<(order: Id | { id: Id }) => ExpressOrder>('/app/express/order/:id')
export const pointsMallSaleOrderInfo = get<(id: Id, query?: object) => PointsMallOrder>(
  '/app/pointsMallSaleOrder/getInfo/:id',
)

/**
 * `businessType`: 1 reasons to cancel, 2 rating tags, 3 reasons for a refund, 4 kinds of identity card.
 * `orderType`: 2 group purchase, 3 mall, none for rides.
 */
export const dataList = get<(query: { businessType: number; orderType?: number }) => OrderLabel[]>(
  '/app/bizTaxiOrderLabel/dataList',
)
export const evaluationSubmit =
  post<(body: { orderId: Id; starLevel: number; evaluationLabel?: string; desc: string }) => void>(
    '/app/order/evaluation/submit',
  )

/**
 * Hands a ride for which no car was found to the ordinary-taxi service. The length of its route is in metres and
 * seconds.
 */
export const createGoOrder =
  post<(body: { tripDistance: Value; tripDuration: Value; liveryId: Id }) => void>('/app/livery/go/createOrder')
/** Sends the receipts of rides by e-mail. */
export const travelOrder = post<(body: { email: string; orderIds: Id[] }) => void>('/app/livery/travelOrder', {
  changes: false,
})
