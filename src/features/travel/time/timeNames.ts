import { dateFormat, deadlineOf } from '@/common/time/date'
import { isChinese } from '@/locale'
import type { TimePicker } from '../records'

/** "Jan. 05" and "Fri.", or "01月05日" and "星期五". */
function labelsOf(time: string): [date: string, weekday: string] {
  const [date, weekday] = isChinese.value ? ['MM月DD日', 'dddd'] : ['MMM. DD', 'ddd.']
  return [dateFormat(time, date), dateFormat(time, weekday)]
}

export const dayName = (dates: string) => labelsOf(dates).join(' ')

export const noTime = (): TimePicker => ({ useTimeName: '', useDayTimeName: '', useTime: '' })

/**
 * The names of a time. They are always made from the time itself, so that no link can show one time and order another.
 */
export function timePickerOf({ useTime }: Partial<TimePicker>): TimePicker {
  if (typeof useTime !== 'string' || Number.isNaN(deadlineOf(useTime, 0))) return noTime()
  const clock = dateFormat(useTime, 'HH:mm')
  return {
    useTimeName: `${labelsOf(useTime)[0]} ${clock}`,
    useDayTimeName: `${dayName(useTime)} ${clock}`,
    useTime,
  }
}
