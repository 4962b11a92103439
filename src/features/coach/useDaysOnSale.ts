import { shallowRef } from 'vue'
import { onShow } from '@/shell/lifecycle'
import { daysOnSale } from './days'

/** The days on sale. They move on when a page has lain open over midnight. */
export function useDaysOnSale() {
  const days = shallowRef(daysOnSale())
  onShow(() => {
    const fresh = daysOnSale()
    if (fresh[0]!.date !== days.value[0]!.date) days.value = fresh
  })
  return days
}
