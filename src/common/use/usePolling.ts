import { inject, readonly, ref } from 'vue'
import { onHide, onUnload } from '@/shell/lifecycle'
import { surfaceKey } from '@/shell/surface'

type PollingOptions = {
  /** Milliseconds between an answer and the next question. */
  interval: number | (() => number)
  /** Whether a failed try ends the polling. */
  stopsOnFailure?: boolean
}

/**
 * Asks again and again, one question at a time, until it answers false, the page is hidden or `stop` is called.
 * A page that wants to go on when it shows again starts it there.
 */
export function usePolling(ask: () => Promise<unknown>, { interval, stopsOnFailure = false }: PollingOptions) {
  const surface = inject(surfaceKey)!
  const isPolling = ref(false)
  let isAsking = false
  let starts = 0
  let timer: ReturnType<typeof setTimeout>

  function schedule() {
    timer = setTimeout(round, typeof interval === 'number' ? interval : interval())
  }

  async function round(): Promise<void> {
    const mine = starts
    isAsking = true
    const goesOn = await ask().then(
      (answer) => answer !== false,
      () => !stopsOnFailure,
    )
    isAsking = false
    if (!isPolling.value) return
    // Started anew while the old question was on its way: what it answered counts no more.
    if (mine !== starts) void round()
    else if (goesOn) schedule()
    else isPolling.value = false
  }

  /** Asks at once, or after the first interval. Nothing starts on a hidden page. */
  function start({ isLater = false } = {}) {
    if (!surface.visible.value) return
    starts++
    isPolling.value = true
    clearTimeout(timer)
    if (isAsking) return
    if (isLater) schedule()
    else void round()
  }

  function stop() {
    isPolling.value = false
    clearTimeout(timer)
  }

  onHide(stop)
  onUnload(stop)
  return { isPolling: readonly(isPolling), start, stop }
}
