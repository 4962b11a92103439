import { get, type Id, type Value } from './call'

export type DispatchSearchResult = {
  /** 2 and 4 a car was found, 6 a booked ride has candidates */
  status: number
  carList?: { carNum?: string }[]
  /** A value other than "CALL" means that the ordinary-taxi service has taken the order over, under the number `id`. */
  orderType?: string
  id?: Id
}

export type DispatchOrderStatus = {
  /** 2 ended, 11 handed to another car */
  newStatus: number
  newOrderId?: string
  newLiveryOrderId?: Id
  gpsData?: { lat: Value; lon: Value; direction?: number }
  /** 1 while the driver still finishes an earlier ride, which ends at `preLat`, `preLon` */
  isPreOrder?: Value
  preOrderIsOver?: Value
  preLon?: Value
  preLat?: Value
  /** yyyyMMddHHmmss */
  driverArriveTime?: string
}

export type TrafficHub = { name: string; longitude: Value; latitude: Value }

/** A ride's `telecallOrderNo`. */
type DispatchKey = { orderId: string }

export const tolvikOrderSearch = get<(query: DispatchKey) => DispatchSearchResult>('/app/orvexa/realTimeOrderSearch')
export const scheduleSearch = get<(query: DispatchKey) => DispatchSearchResult>('/app/orvexa/scheduleOrderSearch')
export const tolvikOrderStatus = get<(query: DispatchKey) => DispatchOrderStatus>('/app/orvexa/orderStatusSearch')
export const queryTrafficHubt = get<(query?: object) => TrafficHub[]>('/app/orvexa/trafficHubListSearch')
