import type { LiveryOrder, LiveryOrderRequest } from '@/common/api/taxi'
import { dateFormat, daysUntil } from '@/common/util/date'
import { hidePhone } from '@/common/util/text'
import { carKindText } from '@/features/ride/car'
import { KIND } from '@/features/ride/kinds'
import { isSameRider, isSameWay } from '@/features/ride/sameOrder'
import { hasDropOff } from '@/features/ride/states'
import { t } from '@/locale'
import { timePickerOf } from '../time/timeNames'
import { TAXI_GROUP } from './order'

/** The points in which an earlier order can differ from the taxi that the passenger wants now. */
export type Difference = 'way' | 'rider' | 'account' | 'kind' | 'colours'

const DAYS = ['booking.order.today', 'booking.order.tomorrow']

function timeText({ orderType, useTime = '' }: LiveryOrder): string {
  if (Number(orderType) === KIND.now) return t('travel.common.ImmediatelyUseVehicle')
  const day = DAYS[daysUntil(useTime)]
  return day ? `${t(day)} ${dateFormat(useTime, 'HH:mm')}` : timePickerOf({ useTime }).useTimeName
}

function wayText(order: LiveryOrder): string {
  const way = hasDropOff(order) ? `${order.address} → ${order.toAddress}` : order.address
  return `${timeText(order)}, ${way}`
}

const COLOURS: Record<number, string[]> = {
  [TAXI_GROUP.any]: ['red', 'blue'],
  [TAXI_GROUP.red]: ['red'],
  [TAXI_GROUP.blue]: ['blue'],
}

/** Whether two values differ. If the back end doesn't tell a value, that is no difference. */
const isOther = (told: unknown, wished: number) => told !== undefined && told !== null && Number(told) !== wished

type Rule = { differs: (order: LiveryOrder, wish: LiveryOrderRequest) => boolean; text: (order: LiveryOrder) => string }
const RULES: Record<Difference, Rule> = {
  way: { differs: (order, wish) => !isSameWay(order, wish), text: wayText },
  rider: {
    differs: (order, wish) => !isSameRider(order, wish),
    text: ({ liveryInfo }) => `${liveryInfo.passengerName ?? ''} ${hidePhone(liveryInfo.passengerPhone)}`.trim(),
  },
  account: {
    differs: ({ liveryInfo }, { infoParam }) => isOther(liveryInfo.isGroupOrder, infoParam.isGroupOrder),
    text: ({ liveryInfo }) =>
      t(`travel.confirmCar_flight.${Number(liveryInfo.isGroupOrder) === 1 ? 'group' : 'personal'}`),
  },
  kind: {
    differs: ({ liveryInfo }, { infoParam }) => isOther(liveryInfo.carKindId, infoParam.carKindId),
    text: ({ liveryInfo }) => carKindText(liveryInfo),
  },
  colours: {
    differs: ({ liveryInfo }, { infoParam }) => isOther(liveryInfo.groupId, infoParam.groupId),
    text: ({ liveryInfo }) =>
      (COLOURS[liveryInfo.groupId] ?? []).map((name) => t(`travel.confirmCar_confirmCar.taxiType.${name}`)).join('/'),
  },
}
const DIFFERENCES = Object.keys(RULES) as Difference[]

export const differencesOf = (order: LiveryOrder, wish: LiveryOrderRequest): Difference[] =>
  DIFFERENCES.filter((name) => RULES[name].differs(order, wish))

/**
 * Describes an earlier taxi: its time and way, and below them all differences from the taxi that the passenger wants
 * now.
 */
export function describeTaxi(order: LiveryOrder, differences: Difference[]): string {
  const others = differences.filter((name) => name !== 'way').map((name) => RULES[name].text(order))
  return [wayText(order), others.filter(Boolean).join(', ')].filter(Boolean).join('\n')
}
