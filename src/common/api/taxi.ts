import { get, type Id, post, type Value } from './call'

export type LiveryOrder = {
  id: Id
  /** The order system's id, used for paying and rating a ride. */
  orderId: Id
  orderNo: string
  /** The dispatch system's number, used for dispatch queries and the chat. */
  telecallOrderNo: string
  /** a code of ORDER_STATUS */
  status: number
  /** 1 now, 2 booked, 3 airport pick-up */
  orderType: 1 | 2 | 3
  address: string
  lat: Value
  lon: Value
  toAddress: string
  toLat: Value
  toLon: Value
  /** 1: the order has a drop-off */
  isOpenGetOffAddress: Value
  /** Times are "YYYY-MM-DD HH:mm:ss". */
  createTime: string
  useTime?: string
  updateTime?: string
  payTime?: string
  carNumber?: string
  remark?: string
  /** MOP; the fare before coupons. */
  orderAmount?: Value
  /** The amount that was paid, in MOP. */
  amount?: Value
  discountAmount?: Value
  payCouponId?: Id | null
  orderCouponId?: Id | null
  orderEvaluation?: OrderEvaluation | null
  liveryInfo: LiveryInfo
}

export type LiveryInfo = {
  driverId?: Id
  driverName?: string
  driverPhone?: string
  driverAvatar?: string
  carKindId: number
  /** 1 a blue taxi, 2 a red one */
  respondGroupId?: number
  peopleNum: number
  isGroupOrder: number
  groupId: number
  isCallOther: number
  passengerAreaCode: string
  passengerPhone: string
  passengerName: string
}

export type OrderEvaluation = {
  /** 1 good, 2 general, 3 bad */
  starLevel: number
  /** Texts of the chosen tags, joined by commas. */
  evaluationLabel: string
  desc: string
}

export type LiveryOrderRequest = {
  orderType: number
  lat: Value
  lon: Value
  address: string
  adCode: string
  toLat: Value
  toLon: Value
  toAddress: string
  isOpenGetOffAddress: Value
  /** metres */
  estimatedDistance?: Value
  /** seconds */
  estimatedTime?: Value
  infoParam: {
    isGroupOrder: number
    groupId: number
    carKindId: number
    peopleNum: number
    isCallOther: number
    passengerAreaCode: string
    passengerPhone: string
    passengerName: string
  }
  kestoNoCarJumpFlag?: 1
  useTime?: string
  fightParam?: FlightParam
}

export type FlightParam = {
  flightNo: string
  company: string
  dep: string
  depAirport: string
  planDate: string
  arr: string
  arrAirport: string
  arrTime: string
  /** minutes after landing */
  afterArrTime: number
}

/** The three ids by which the ride page finds a new order. */
export type NewLiveryOrder = { liveryId: Id; orderId: Id; telecallOrderNo: string }

export type FlightInfo = {
  flightNo: string
  flightCompany: string
  flightDep: string
  flightDepAirport: string
  flightPlanDate: string
  flightPlanTime: string
  flightArr: string
  flightArrAirport: string
  flightArrtimeReadyDate: string
  flightArrtimeReadyTime: string
}

export type EmptyVehicleResult = {
  /** The point lies in the service area. */
  scope: boolean
  /** The back end moves the pick-up to the place below. */
  reseatGps: boolean
  address: string
  adCode: string
  lat: number
  lon: number
  carCount: number | null
  /** `direction`, where it is known, is in degrees clockwise from north. */
  carList: { vehicleColor: number; lat: number; lon: number; direction?: number }[]
}

/** Hours as yyyyMMddHH, minutes as yyyyMMddHHmm. */
export type FullyBookedTimes = { hours: { hour: string[] }; minutes: { minute: string[] } }
export type AlternateTimes = { minutes: { minute: { timeKey: string; num: number }[] } }

export type ServiceArea = {
  id: Id
  lngLatPairs: { longitude: number; latitude: number }[]
  describeTw: string
  describeCn: string
  describeEn: string
  areaNameTw?: string
  areaName?: string
  areaNameEn?: string
}

export type PickupPoint = {
  id: Id
  gcjLatitude: number
  gcjLongitude: number
  address: string
  addressZhTw: string
  addressEn: string
  guideContent?: string
  guideTitleFileIdUrl?: string[]
}

type PickupPointQuery = { adminCode: string; isLinkArea: 0 | 1; areaId: Id; businessCode: string }

/** `cardType` is the number of the bank's payment channel; priority 1 marks the preferred card. */
export type BoundCard = { cardType: number; priority: number }

/** The data that the banks' pages and plug-ins need to bind a card. */
export type CardBinding = { url?: string; preContractId?: string; sign?: string }
export type IcbcSignData = Record<'areaCode' | 'appCustID' | 'appID' | 'merID' | 'token' | 'openUrl', string>

/** Code 1002 means that there was nothing left to cancel. */
export const cancelCarOrder = post<(body: { searchId: Id; search: string }) => void>('/app/livery/order/cancel', {
  loading: true,
})
/**
 * Only `submitOrder` in features/ride/doubt.ts may use this call, since it notes the order in case the answer gets
 * lost.
 */
export const reservationSubmit = post<(body: LiveryOrderRequest) => NewLiveryOrder>('/app/livery/order/submit', {
  loading: true,
})

/** -1 keeps the loading indicator away. */
type OrderKey = { id: Id; showLoading?: number }
const orderAt = (path: string, { id, showLoading }: OrderKey) =>
  get<(id: Id) => LiveryOrder>(path, { loading: showLoading !== -1 })(id)

/** `historyOrder` 1 reads an order that only the dispatch system still keeps. */
export const liveryOrder = ({ historyOrder, ...key }: OrderKey & { historyOrder?: number }) =>
  orderAt(historyOrder === 1 ? '/app/livery/tolvikOrder/:id' : '/app/livery/order/:id', key)
/** Here `id` is the dispatch order number. */
export const liveryOrderByTelecallOrderNo = (key: OrderKey) => orderAt('/app/livery/orderByTelecallOrderNo/:id', key)

export const queryDriverInfo = get<(query: { search: Id }) => { serviceTimes?: number }>('/app/livery/queryDriverInfo')
export const queryEmptyVehicleList = get<
  (query: { lat: Value; lon: Value; adCode: string; carKindId: number; searchRedius: number }) => EmptyVehicleResult
>('/app/livery/queryEmptyVehicleList')
export const queryFlightInfo =
  get<(query: { searchDate: string; search: string }) => FlightInfo[]>('/app/livery/queryFlightInfo')
export const queryFullyBooked = get<(query: { searchType: number }) => FullyBookedTimes>('/app/livery/queryFullyBooked')
export const queryAlternate = get<(query: { searchType: number }) => AlternateTimes>('/app/livery/queryAlternate')
export const queryGroupUser =
  get<(query?: object) => { isGroupUser: number; enableGroupCall: number; isRich: number }>(
    '/app/livery/queryGroupUser',
  )

export const getDeployedAdminList = get<() => { adminCode: string }[]>('/app/sysAdmin/getDeployedAdminList')
export const getForbiddenArea = get<(adCode: string) => ServiceArea[]>('/app/sysArea/list/:adCode/Forbid_Area')
export const getOnLimitArea = get<(adCode: string) => ServiceArea[]>('/app/sysArea/list/:adCode/GetOnLimit_Area')
export const getRecommendPickUpPoint = get<(query: PickupPointQuery) => PickupPoint[]>('/app/sysRecommend/list')

export const queryBindCardList = get<() => BoundCard[]>('/app/livery/queryBindCardList')
export const bindingCard =
  post<(body: { search: string; searchType: number }) => CardBinding>('/app/livery/bindingCard')
export const unbindCard = post<(body: { searchType: number }) => void>('/app/livery/unbindCard', { loading: true })
export const setPriority = post<(body: { searchType: number }) => void>('/app/livery/setPriority', {
  loading: true,
})
export const getICBCSignWithHoldData = get<() => IcbcSignData>('/app/livery/getICBCSignWithHoldData')
export const queryUserSignICBCWithHold = get<() => unknown>('/app/livery/queryUserSignICBCWithHold')
