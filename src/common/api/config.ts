/*
 * Fetches the operator's settings, holidays and map keys, and saves the customer's three notice
 * switches. Each constant is a ready function: the type argument fixes its parameters and answer,
 * the path says where it goes. Nothing is kept here, so each caller holds on to what it gets.
 */
import { get, post, type Value } from './call'
import type { MapKeyRecord } from './needs'

/** The operator's settings for the app. For a missing one the screen has a default of its own. */
export type AppConfig = Partial<{
  openSystemNotify: Value
  showSystemNotifyCount: Value
  /**
   * Texts for the passenger come as three separate fields, one for each language. Each is optional
   * on its own, so one may be missing while the other two are there.
   */
  tipSystemNotifyZhTw: string
  tipSystemNotifyZhCn: string
  tipSystemNotifyEn: string
  tencentMapkey: string
  isOpenGetOffAddress: Value
  isEnableGroupCall: Value
  isEnableAlternate: Value
  /** "YYYY-MM-DD HH:mm:ss" */
  earliestBookingTime: string
  latestBookingTime: string
  isEnableAirportCall: Value
  /** 0 closed */
  isCloseAirport: Value
  closeAirportMessageZhTw: string
  closeAirportMessageZhCn: string
  closeAirportMessageEn: string
  macaoAirportLat: Value
  macaoAirportLng: Value
  isInvalidOrvexa: Value
  orvexaMessageZhTw: string
  orvexaMessageZhCn: string
  orvexaMessageEn: string
  /** minutes */
  getOnThreshold: Value
  isOpenEstimatePrice: Value
  /** days */
  flightOrderTimeDelayMax: Value
  isOpenOnceCall: Value
  enableFinalFixedSearch: Value
  /** seconds */
  firstNotifyTime: Value
  lastNotifyTime: Value
  searchDuration: Value
  goToPassengerTime: Value
  goToDestTime: Value
  orderEndpointMapPlan: Value
  liveryReservationSuccessMessageZhTw: string
  liveryReservationSuccessMessageZhCn: string
  liveryReservationSuccessMessageEn: string
  openExchangeSwitch: Value
  /** minutes in which an order can be paid */
  saleOrderCloseTime: Value
  pointsMallSaleOrderCloseTime: Value
  expressOrderCloseTime: Value
  zorbOrderCloseTime: Value
  thirdOrderCloseTime: Value
  expressPersonLimit: Value
  exchangeCouponUrl: string
  businessLifeAddress: string
}>

export const getConfig = get<() => AppConfig>('/app/config/getConfig')
export const holidayList = get<() => { holidayDate: string }[]>('/app/life/holiday/list')
export const mapKeyList =
  get<(query: { businessType: 'CALL_LBS' | 'CALL_SEARCH' }) => MapKeyRecord[]>('/app/sysMapManage/list')

type Switch = 0 | 1
/**
 * The three switches are required together, so a change to one must also send the present state of
 * the other two. Booleans don't compile; turn them into 0 or 1.
 */
export const updateNoticeSetting = post<
  (body: { systemNotificationSwitch: Switch; travelServiceSwitch: Switch; benefitExpireSwitch: Switch }) => void
>('/app/customer/updateNoticeSetting', { changes: false })
