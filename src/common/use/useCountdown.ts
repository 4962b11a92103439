import { type ShallowRef, inject, onScopeDispose, shallowReadonly, shallowRef } from 'vue'
import { onHide, onShow } from '@/shell/lifecycle'
import { surfaceKey } from '@/shell/surface'

type TimeLeft = number | { totalSeconds: number }

const secondsOf = (left: TimeLeft) => (typeof left === 'number' ? left : left.totalSeconds)
/** Deadlines are whole seconds: so one tick a second, just after the clock's own. */
const untilNextSecond = () => 1001 - (Date.now() % 1000)

/**
 * Counts down to a deadline. What is left is read from the clock at each tick, so neither sleep nor another app holds it up.
 * A covered page doesn't count; it catches up when it shows again, and the end is then told.
 *
 *     const { left, start } = useCountdown(() => remainder(order.createTime, 12), closeOrder)
 */
export function useCountdown<Left extends TimeLeft>(read: () => Left, onEnd?: () => void) {
  const surface = inject(surfaceKey)!
  const left = shallowRef(read()) as ShallowRef<Left>
  let isRunning = false
  let timer: ReturnType<typeof setTimeout>

  function tick() {
    left.value = read()
    if (!surface.visible.value) return
    if (secondsOf(left.value) > 0) {
      timer = setTimeout(tick, untilNextSecond())
      return
    }
    isRunning = false
    onEnd?.()
  }

  function start() {
    clearTimeout(timer)
    isRunning = true
    tick()
  }

  function stop() {
    clearTimeout(timer)
    isRunning = false
  }

  onHide(() => clearTimeout(timer))
  onShow(() => isRunning && start())
  onScopeDispose(stop)
  return { left: shallowReadonly(left), start, stop }
}
