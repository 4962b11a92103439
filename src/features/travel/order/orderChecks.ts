import type { Value } from '@/common/api/call'
import type { AppConfig } from '@/common/api/config'
import type { PlatformWithdrawal } from '@/common/api/notice'
import { PHONE_AREA_CODE } from '@/common/const/common'
import { isWithin, stopSpan } from '@/common/showing/serviceStop'
import { isOn } from '@/common/text/codes'
import { getLanguageText } from '@/common/text/text'
import { type DateValue, strToDate } from '@/common/time/date'
import { arcBetween } from '../map/arc'
import type { Place } from '../records'

/**
 * The reason why an order isn't sent: shown by a toast, by a toast with a picture, or in the notice window. Toasts take
 * a key or a text.
 */
export type Refusal = { tell?: string; tip?: string; notice?: string }

/** The passenger's monthly account. `order` is 1 if the ride goes on it. */
export type GroupAccount = { show: boolean; order: number; enableGroupCall: number; isRich: number }

const EARTH_RADIUS_KM = 6378.137
/** The shortest ride, in metres. */
const SHORTEST_RIDE = 50

/** The distance as the crow flies in metres, with one decimal. */
export function getDistance(lat1: Value, lng1: Value, lat2: Value, lng2: Value): number {
  const arc = arcBetween({ lat: lat1, lng: lng1 }, { lat: lat2, lng: lng2 })
  return Math.round(arc * EARTH_RADIUS_KM * 10_000) / 10
}

export function checkDistance(from: Place, to: Place): Refusal | undefined {
  if (getDistance(from.lat, from.lng, to.lat, to.lng) < SHORTEST_RIDE) return { tip: 'booking.plan.nowSameTip' }
}

/**
 * Checks the passenger's area code. The operator may allow radio calls only to numbers of Macau, Hong Kong and the
 * mainland. An unknown code passes.
 */
export function checkAreaCode(areaCode: string | undefined, config: Partial<AppConfig> | null): Refusal | undefined {
  const isForeign = areaCode && !Object.values<string>(PHONE_AREA_CODE).includes(areaCode)
  if (!isForeign || !isOn(config?.isInvalidOrvexa)) return undefined
  return { notice: getLanguageText(config, 'orvexaMessageZhTw', 'orvexaMessageZhCn', 'orvexaMessageEn') || '' }
}

export function checkGroup({ order, enableGroupCall, isRich }: GroupAccount): Refusal | undefined {
  if (order !== 1 || enableGroupCall !== 0) return undefined
  return { tell: isRich === 0 ? 'travel.confirmCar_flight.tip.noRich' : 'travel.confirmCar_flight.tip.enableGroupCall' }
}

/** A time that is over counts as none. The page may have been open since yesterday. */
export function checkTimeChosen(useTime: string | undefined): Refusal | undefined {
  if (!useTime || strToDate(useTime).getTime() < Date.now())
    return { tell: 'travel.confirmCar_reservation.selectAppointmentTime' }
}

export function checkStopWindow(useTime: DateValue, stop?: PlatformWithdrawal | null): Refusal | undefined {
  if (isWithin(stopSpan(stop), useTime)) return { notice: stop?.promptContent ?? '' }
}
