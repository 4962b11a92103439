import type { AppConfig } from '@/common/api/config'
import type { LiveryInfo, LiveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { TRAVEL_CAR_COLOR_OPTIONS, TRAVEL_CAR_ORDER_OPTIONS } from '@/common/const/travel'
import { getArrayText, getLanguageText } from '@/common/util/text'
import { t } from '@/locale'

/** The dispatch only names candidates for a booking, and they may change; once a driver sets out, the order knows him. */
export const plateOf = ({ status, carNumber }: Pick<LiveryOrder, 'status' | 'carNumber'>, named?: string) =>
  status === ORDER_STATUS.orderSent ? named : carNumber || named

/** Empty for a kind that the app doesn't know. */
export function carKindText({ carKindId }: LiveryInfo): string {
  const key = getArrayText(TRAVEL_CAR_ORDER_OPTIONS, carKindId, 'detailI18n')
  return key && t(key)
}

export function carColorText({ respondGroupId }: LiveryInfo): string {
  const key = getArrayText(TRAVEL_CAR_COLOR_OPTIONS, respondGroupId, 'detailI18n')
  return key && t(key)
}

/** What the operator tells passengers whose booking stands. */
export const bookingMessage = (config: AppConfig): string =>
  getLanguageText(
    config,
    'liveryReservationSuccessMessageZhTw',
    'liveryReservationSuccessMessageZhCn',
    'liveryReservationSuccessMessageEn',
  ) || ''
