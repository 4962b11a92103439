import { inject, onScopeDispose, shallowReadonly, shallowRef } from 'vue'
import { onHide, onShow } from '@/shell/lifecycle'
import { surfaceKey } from '@/shell/surface'
import { countdownOf } from './countdown'

const SECOND = 1000

/**
 * Counts down to a moment in milliseconds. Each tick reads the time left from the clock, so sleep and other apps don't
 * stop the countdown. A covered page doesn't count; when it shows again it catches up, and reports an end that has
 * passed.
 *
 *     const { left, start } = useCountdown(() => deadlineOf(order.createTime, 12), closeOrder)
 *     onLoad(start)
 *     {{ left.countdown }}
 */
export function useCountdown(deadline: () => number, onEnd?: () => void) {
  const surface = inject(surfaceKey)!
  const untilEnd = () => Math.max(0, deadline() - Date.now() || 0)
  const read = () => countdownOf(Math.ceil(untilEnd() / SECOND) * SECOND)
  const left = shallowRef(read())
  let isRunning = false
  let timer: ReturnType<typeof setTimeout> | undefined

  function pause() {
    clearTimeout(timer)
    timer = undefined
  }

  /** Waits until the second changes. */
  function follow() {
    left.value = read()
    if (surface.visible.value) timer = setTimeout(tick, untilEnd() % SECOND || SECOND)
  }

  function tick() {
    if (untilEnd() > 0) return follow()
    stop()
    left.value = read()
    onEnd?.()
  }

  /**
   * An end that has passed already is reported after a second. Otherwise a page that starts anew at the end would do so
   * without a pause.
   */
  function start() {
    pause()
    isRunning = true
    follow()
  }

  function stop() {
    pause()
    isRunning = false
  }

  onHide(pause)
  onShow(() => {
    if (isRunning && !timer) tick()
  })
  onScopeDispose(stop)
  return { left: shallowReadonly(left), start, stop }
}
