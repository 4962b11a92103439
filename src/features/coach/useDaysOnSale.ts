import { shallowRef } from 'vue'
import { onShow } from '@/shell/lifecycle'
import { daysOnSale } from './days'

/** The days on sale. After midnight they also change on a page that has stayed open. */
export function useDaysOnSale() {
  const days = shallowRef(daysOnSale())
  onShow(() => {
    const fresh = daysOnSale()
    if (fresh[0]!.date !== days.value[0]!.date) days.value = fresh
  })
  return days
}
