import type { LiveryOrder, LiveryOrderRequest } from '@/common/api/taxi'
import { hidePhone } from '@/common/text/text'
import { dateFormat, daysUntil } from '@/common/time/date'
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

type Way = Pick<LiveryOrder, 'orderType' | 'useTime' | 'toAddress' | 'isOpenGetOffAddress'> & { address?: string }

function timeText({ orderType, useTime = '' }: Way): string {
  if (Number(orderType) === KIND.now) return t('travel.common.ImmediatelyUseVehicle')
  const day = DAYS[daysUntil(useTime)]
  return day ? `${t(day)} ${dateFormat(useTime, 'HH:mm')}` : timePickerOf({ useTime }).useTimeName
}

/** The time and way of a taxi. */
export function wayText(order: Way): string {
  const way = hasDropOff(order) ? `${order.address} → ${order.toAddress}` : order.address
  return `${timeText(order)}, ${way}`
}

const COLOURS: Record<number, string[]> = {
  [TAXI_GROUP.any]: ['red', 'blue'],
  [TAXI_GROUP.red]: ['red'],
  [TAXI_GROUP.blue]: ['blue'],
}

type Field = keyof LiveryOrderRequest['infoParam']
/**
 * The difference that each field of an order makes. `null` stands for a field that makes none of its own: the rider is
 * known by the phone, and the number of seats by the kind of car. Two fields with the same difference would tell it
 * twice.
 */
const DIFFERENCE_BY: Record<Field, Difference | null> = {
  isGroupOrder: 'account',
  carKindId: 'kind',
  groupId: 'colours',
  peopleNum: null,
  isCallOther: null,
  passengerAreaCode: null,
  passengerPhone: null,
  passengerName: null,
}
const FIELDS = Object.keys(DIFFERENCE_BY) as Field[]

const TEXTS: Record<Difference, (order: LiveryOrder) => string> = {
  way: wayText,
  rider: ({ liveryInfo }) => `${liveryInfo.passengerName ?? ''} ${hidePhone(liveryInfo.passengerPhone)}`.trim(),
  account: ({ liveryInfo }) =>
    t(`travel.confirmCar_flight.${Number(liveryInfo.isGroupOrder) === 1 ? 'group' : 'personal'}`),
  kind: ({ liveryInfo }) => carKindText(liveryInfo),
  colours: ({ liveryInfo }) =>
    (COLOURS[liveryInfo.groupId] ?? []).map((name) => t(`travel.confirmCar_confirmCar.taxiType.${name}`)).join('/'),
}

/** Whether two values differ. If the back end doesn't tell a value, that is no difference. */
const isOther = (told: unknown, wished: unknown) =>
  told !== undefined && told !== null && String(told) !== String(wished)

export function differencesOf(order: LiveryOrder, wish: LiveryOrderRequest): Difference[] {
  const others = FIELDS.filter((field) => isOther(order.liveryInfo[field], wish.infoParam[field]))
  return [
    ...(isSameWay(order, wish) ? [] : (['way'] as const)),
    ...(isSameRider(order, wish) ? [] : (['rider'] as const)),
    ...others.flatMap((field) => DIFFERENCE_BY[field] ?? []),
  ]
}

/**
 * Describes an earlier taxi: its time and way, and below them all differences from the taxi that the passenger wants
 * now.
 */
export function describeTaxi(order: LiveryOrder, differences: Difference[]): string {
  const others = differences.filter((name) => name !== 'way').map((name) => TEXTS[name](order))
  return [wayText(order), others.filter(Boolean).join(', ')].filter(Boolean).join('\n')
}
