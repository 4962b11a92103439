import type { Value } from '@/common/api/call'
import { dateFormat, daysUntil } from '@/common/time/date'
import { KIND } from '@/features/ride/kinds'
import { hasDropOff } from '@/features/ride/states'
import { t } from '@/locale'
import { timePickerOf } from '../time/timeNames'

const DAYS = ['booking.order.today', 'booking.order.tomorrow']

type Taxi = { orderType: number; useTime?: string; address?: string; toAddress: string; isOpenGetOffAddress: Value }

function timeText({ orderType, useTime = '' }: Taxi): string {
  if (Number(orderType) === KIND.now) return t('travel.common.ImmediatelyUseVehicle')
  const day = DAYS[daysUntil(useTime)]
  return day ? `${t(day)} ${dateFormat(useTime, 'HH:mm')}` : timePickerOf({ useTime }).useTimeName
}

/** The time and way of a taxi. */
export function wayText(taxi: Taxi): string {
  const way = hasDropOff(taxi) ? `${taxi.address} → ${taxi.toAddress}` : taxi.address
  return `${timeText(taxi)}, ${way}`
}
