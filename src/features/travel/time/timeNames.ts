import { dateFormat, deadlineOf, strToDate } from '@/common/util/date'
import { locale } from '@/locale'
import type { TimePicker } from '../records'

const inEnglish = (date: Date, part: Intl.DateTimeFormatOptions) => `${date.toLocaleDateString('en-US', part)}.`

/** "Jan. 05" and "Fri.", or "01月05日" and "星期五". */
function labelsOf(time: string): [date: string, weekday: string] {
  const day = strToDate(time)
  if (locale.value !== 'en') return [dateFormat(day, 'MM月DD日'), dateFormat(day, 'dddd')]
  return [`${inEnglish(day, { month: 'short' })} ${dateFormat(day, 'DD')}`, inEnglish(day, { weekday: 'short' })]
}

export const dayName = (dates: string) => labelsOf(dates).join(' ')

export const noTime = (): TimePicker => ({ useTimeName: '', useDayTimeName: '', useTime: '', selectIndex: [0, 0, 0] })

/** The names are always made of the time itself, so that no link can show one time and order another. */
export function timePickerOf({ useTime, selectIndex }: Partial<TimePicker>): TimePicker {
  if (typeof useTime !== 'string' || Number.isNaN(deadlineOf(useTime, 0))) return noTime()
  const clock = dateFormat(useTime, 'HH:mm')
  return {
    useTimeName: `${labelsOf(useTime)[0]} ${clock}`,
    useDayTimeName: `${dayName(useTime)} ${clock}`,
    useTime,
    selectIndex: Array.isArray(selectIndex) ? selectIndex : noTime().selectIndex,
  }
}
