import { computed } from 'vue'
import { useToday } from '@/common/time/useToday'
import { daysOnSale } from './days'

/** The days on sale, from today on. */
export function useDaysOnSale() {
  const today = useToday()
  return computed(() => daysOnSale(today.value))
}
