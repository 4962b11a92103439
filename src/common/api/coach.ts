/*
 * Describes cross-border coach travel between Macao and Hong Kong: stations, trains, fares and
 * orders, with the calls that read them and the one that submits an order. A `TripQuery` of date,
 * cities and stations brings the matching trains with their stops, prices and free seats. An order
 * is sent as `ExpressOrderSubmit` and answered with two ids, while `ExpressOrder` is the fuller
 * record of an order that exists.
 */
import { get, type Id, post, type Value } from './call'

/** "MA00" Macao, "HK00" Hong Kong */
export type CoachCity = 'MA00' | 'HK00'

/**
 * Has separate addresses for getting on and off, where an `ExpressStop` has a single one.
 */
export type ExpressStation = {
  stationCode: string
  stationName: string
  cityCode: CoachCity
  cityName: string
  getOnAddress: string
  getOffAddress: string
  fileUrl?: string
  mapFileUrl?: string
  lat: Value
  lon: Value
}

/** `udTime` is "HH:mm". */
export type ExpressStop = {
  stationCode: string
  stationName: string
  stationAddress: string
  udTime: string
  /**
   * Called `lat` and `lon` in `ExpressStation`, so a stop and a station can't be passed for one
   * another.
   */
  latitude: Value
  longitude: Value
}

export type ExpressTrain = {
  trainCode: string
  bookingCode: string
  useDate: string
  fromCityCode: CoachCity
  toCityCode: CoachCity
  upStationCode: string
  downStationCode: string
  upStations: ExpressStop[]
  downStations: ExpressStop[]
  /** MOP */
  salePriceMOP: number
  /**
   * Child, elder and baby are the passenger types 2, 3 and 4 of an order.
   */
  salePriceChildMOP: number
  salePriceElderMOP: number
  salePriceBabyMOP: number
  /** seats left */
  validNumber: number
}

export type ExpressLeg = {
  fromCityName: string
  toCityName: string
  trainCode: string
  upStationName: string
  upStationCode: string
  downStationName: string
  downStationCode: string
  /** "HH:mm" */
  upTime: string
  useDate: string
}

export type ExpressOrder = {
  /** 4 one way, 5 return */
  orderType: 4 | 5
  /** a code of HM_ORDER_STATUS */
  status: number
  orderNo: string
  createTime: string
  amount: Value
  discountAmount?: Value
  payType?: Value
  refundTime?: string
  phoneAreaCode: string
  customerPhone: string
  /** The way out comes first, then the way back. */
  expressInfoList: ExpressLeg[]
  /** `type`: 1 adult, 2 child, 3 elder, 4 baby */
  expressPassengerList: { type: number; num: number; price: number; discountAmount: number }[]
  /** `type`: 1 one way, 2 out, 3 back */
  expressTicketList?: { type: number; ticketNo: string; qrCodeUrl: string }[]
}

/** The discount of each passenger type, in MOP. */
export type ExpressPriceConfig = { orderType: Value; man: number; children: number; oldPeople: number; baby: number }

/**
 * Shares `type`, `num`, `price` and `discountAmount` with the passenger rows of an `ExpressOrder`.
 */
export type ExpressPassengerParam = {
  type: number
  num: number
  priceType: 1
  originalPrice: number
  price: number
  discountAmount: number
}

export type ExpressInfoParam = {
  /** 1 one way, 2 out, 3 back */
  type: 1 | 2 | 3
  bookingCode: string
  fromCityCode: string
  fromCityName: string
  toCityCode: string
  toCityName: string
  /**
   * The five fields of each station have their counterparts in `ExpressStop`, where the position
   * is named `latitude` and `longitude`.
   */
  upStationCode: string
  upStationName: string
  upStationAddress: string
  upStationLat: Value
  upStationLon: Value
  downStationCode: string
  downStationName: string
  downStationAddress: string
  downStationLat: Value
  downStationLon: Value
  carType: Value
  trainCode: string
  useDate: string
  upTime: string
}

/**
 * By the codes, `orderType` 4 goes with one leg of type 1, and 5 with two legs, of types 2 and 3.
 * The types don't enforce this, so whoever builds the order must keep them in step.
 */
export type ExpressOrderSubmit = {
  phoneAreaCode: string
  phone: string
  orderType: 4 | 5
  passengerParams: ExpressPassengerParam[]
  infoParams: ExpressInfoParam[]
  totalAmount: number
  discountAmount: number
  orderAmount: number
}

/** `expressId` loads and pays the order. */
export type NewExpressOrder = { orderId: Id; expressId: Id }

export type TripQuery = {
  useDate: string
  fromCityCode: string
  toCityCode: string
  upStationCode: string
  downStationCode: string
}

/**
 * Wraps its list in an object, so the stations are in `data.stations`.
 */
export const getStations = get<(query?: object) => { stations: ExpressStation[] }>('/app/express/getStations')
/** An empty list means that no coach runs. */
export const getTrains = get<(query: TripQuery) => { trains: ExpressTrain[]; carType: Value }>('/app/express/getTrains')
/**
 * Brings stations, not trains, and directly as a list in `data`.
 */
export const sysExpressTrains = get<() => ExpressStation[]>('/app/sysExpressTrains/getTrainsList')

/**
 * `query` is optional: promise callers can leave it out, while the form in `callback.ts` passes
 * its data object here.
 */
export const getConfigList = get<(query?: object) => ExpressPriceConfig[]>(
  '/app/sysOrderExpressPriceConfig/getConfigList',
)
/**
 * Counts as a change: if the passenger is on another page when the answer comes, that page is told
 * to load again.
 */
export const orderSubmitExpress = post<(order: ExpressOrderSubmit) => NewExpressOrder>(
  '/app/express/order/submitExpress',
)
