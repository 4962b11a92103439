import type { AppConfig } from '@/common/api/config'
import type { LiveryInfo, LiveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { TRAVEL_CAR_COLOR_OPTIONS, TRAVEL_CAR_ORDER_OPTIONS } from '@/common/const/travel'
import { getArrayText, getLanguageText } from '@/common/text/text'
import { t } from '@/locale'

/**
 * The plate to show. For a booking the dispatch only names candidates, which may change. Once a driver has set out, the
 * order has his plate.
 */
export const plateOf = ({ status, carNumber }: Pick<LiveryOrder, 'status' | 'carNumber'>, named?: string) =>
  status === ORDER_STATUS.orderSent ? named : carNumber || named

/** The name of a kind of car. Empty for a kind that the app doesn't know. */
export function carKindText({ carKindId }: LiveryInfo): string {
  const key = getArrayText(TRAVEL_CAR_ORDER_OPTIONS, carKindId, 'detailI18n')
  return key && t(key)
}

export function carColorText({ respondGroupId }: LiveryInfo): string {
  const key = getArrayText(TRAVEL_CAR_COLOR_OPTIONS, respondGroupId, 'detailI18n')
  return key && t(key)
}

/** The operator's message for passengers with a confirmed booking. */
export const bookingMessage = (config: AppConfig): string =>
  getLanguageText(
    config,
    'liveryReservationSuccessMessageZhTw',
    'liveryReservationSuccessMessageZhCn',
    'liveryReservationSuccessMessageEn',
  ) || ''
