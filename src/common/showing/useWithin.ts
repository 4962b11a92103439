import { inject, shallowReadonly, shallowRef, watch } from 'vue'
import { onHide, onShow } from '@/shell/lifecycle'
import { surfaceKey } from '@/shell/surface'
import { type Span, isWithin } from './serviceStop'

/** The longest delay of a timer in milliseconds. A longer one would fire at once. */
const LONGEST_WAIT = 2 ** 31 - 1

/** Whether a span of time has begun and isn't over. It begins and ends by itself, also while the page shows. */
export function useWithin(span: () => Span | undefined) {
  const surface = inject(surfaceKey)!
  const isNow = shallowRef(false)
  let timer: ReturnType<typeof setTimeout>

  function follow() {
    clearTimeout(timer)
    const [current, now] = [span(), Date.now()]
    isNow.value = isWithin(current, now)
    if (!current) return
    const untilChange = (isNow.value ? current.over : current.begin) - now
    if (surface.visible.value && untilChange > 0) timer = setTimeout(follow, Math.min(untilChange, LONGEST_WAIT))
  }

  watch(span, follow)
  onShow(follow)
  onHide(() => clearTimeout(timer))
  return shallowReadonly(isNow)
}
