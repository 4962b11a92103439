/*
 * Holds the default settings and a single record of changes that overrides them. The settings come
 * in two kinds, the fields of AppConfig and the single keyed ones, and both look in the same
 * changes first, so one write can touch either kind. A switch made by configSwitch merges its
 * option into that record, and fields that the option doesn't name keep their earlier changes.
 */
import type { AppConfig } from '../../src/common/api/config'
import { defineSwitch } from '../business'
import { DAY, now, timeText } from '../clock'
import { SIGNING_KEY } from '../maps/keys'
import { slice } from '../world'

/**
 * A function and not a constant, because the booking times depend on the clock and must be worked
 * out on each read. At noon the earliest time is 12:30 (a forty-eighth of a day later) and the
 * latest is noon seven days on.
 */
const usualConfig = (): Required<AppConfig> => ({
  openSystemNotify: 1,
  showSystemNotifyCount: 3,
  tipSystemNotifyZhTw: '開啟通知，司機到達時馬上知道。',
  tipSystemNotifyZhCn: '开启通知，司机到达时马上知道。',
  tipSystemNotifyEn: 'Turn on notifications and know at once when your driver arrives.',
  tencentMapkey: SIGNING_KEY,
  isOpenGetOffAddress: 1,
  isEnableGroupCall: '1',
  isEnableAlternate: '1',
  earliestBookingTime: timeText(now() + DAY / 48),
  latestBookingTime: timeText(now() + 7 * DAY),
  isEnableAirportCall: '1',
  isCloseAirport: 1,
  closeAirportMessageZhTw: '機場接送服務暫停，請改用一般叫車。',
  closeAirportMessageZhCn: '机场接送服务暂停，请改用一般叫车。',
  closeAirportMessageEn: 'Airport pick-up is paused. Please call an ordinary taxi.',
  macaoAirportLat: '22.15462',
  macaoAirportLng: '113.57954',
  isInvalidOrvexa: 0,
  orvexaMessageZhTw: '電召服務只供以本地電話號碼登記的乘客使用。',
  orvexaMessageZhCn: '电召服务只供以本地电话号码登记的乘客使用。',
  orvexaMessageEn: 'Radio calls are for passengers with a local phone number.',
  getOnThreshold: 5,
  isOpenEstimatePrice: 1,
  flightOrderTimeDelayMax: 3,
  isOpenOnceCall: 0,
  enableFinalFixedSearch: 1,
  firstNotifyTime: 60,
  lastNotifyTime: 120,
  searchDuration: 180,
  goToPassengerTime: 5,
  goToDestTime: 10,
  orderEndpointMapPlan: '1',
  liveryReservationSuccessMessageZhTw: '預約成功，司機會在出發前與您聯絡。',
  liveryReservationSuccessMessageZhCn: '预约成功，司机会在出发前与您联系。',
  liveryReservationSuccessMessageEn: 'Your ride is booked. The driver will contact you before it starts.',
  openExchangeSwitch: 1,
  saleOrderCloseTime: 12,
  pointsMallSaleOrderCloseTime: 20,
  expressOrderCloseTime: 12,
  zorbOrderCloseTime: 12,
  thirdOrderCloseTime: 5,
  expressPersonLimit: 10,
  exchangeCouponUrl: '',
  businessLifeAddress: '',
})

/** Single settings, each asked for by its key and answered in `msg`. */
const keyedSettings: Record<string, string> = {
  'app.isShow.package': '1',
  'close.ios.wechat': '1',
  'life.booth.config': '1',
  'life.sold.show.config': '1',
  'livery.reservation.show.minute': '30',
  'order.message.withdraw.minute': '2',
  'orvexa.blue.close': '0',
  'shop.after.prohibit': '7',
  'shop.autofinish.day': '10',
}

/** The changes that a person or a test has made, in both kinds of settings. */
export const changes = slice<Record<string, unknown>>('appConfig', () => ({}))

/**
 * The changes must be spread last to win over the defaults. Each call builds a new object, so
 * altering the result changes no setting.
 */
export const appConfig = (): Required<AppConfig> => ({ ...usualConfig(), ...changes() })

/**
 * A change of 0, false or an empty text counts, since `??` passes over only null and undefined. A
 * key found in neither record gives undefined, which the caller has to handle.
 */
export const keyedSetting = (key: string) => changes()[key] ?? keyedSettings[key]

/** A switch whose options change the settings; the app reads them at its start. */
export const configSwitch = (
  name: string,
  title: string,
  options: Record<string, Partial<AppConfig> | Record<string, string>>,
) => defineSwitch(name, title, options, (change) => Object.assign(changes(), change))
