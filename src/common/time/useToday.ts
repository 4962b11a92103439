import { onScopeDispose, shallowReadonly, shallowRef } from 'vue'
import { onHide, onShow } from '@/shell/lifecycle'
import { dateFormat } from './date'

const SECOND = 1000

/**
 * Today's date in Macau, "YYYY-MM-DD". It changes at midnight, on a covered page when that shows again, and when an
 * answer of the back end has put a wrong phone clock right. Compute lists of days from it, since pages stay open.
 *
 *     const today = useToday()
 *     const days = computed(() => generateDate(0, 45, today.value))
 */
export function useToday() {
  const today = shallowRef(dateFormat())
  let timer: ReturnType<typeof setInterval>
  const read = () => void (today.value = dateFormat())
  const stop = () => clearInterval(timer)

  // A single timer until midnight would be late after the phone has slept.
  onShow(() => {
    read()
    timer = setInterval(read, SECOND)
  })
  onHide(stop)
  onScopeDispose(stop)
  return shallowReadonly(today)
}
