import { inject, readonly, ref } from 'vue'
import { throwFault } from '@/common/util/fault'
import { onHide, onUnload } from '@/shell/lifecycle'
import { surfaceKey } from '@/shell/surface'

type PollingOptions = {
  /** Milliseconds between an answer and the next question; a function hears how often was asked since the start. */
  interval: number | ((asked: number) => number)
  /** Whether a failed try ends the polling. */
  stopsOnFailure?: boolean
}

/**
 * Asks again and again, one question at a time, until it answers false, the page is hidden or `stop` is called.
 * A page that wants to go on when it shows again starts it there.
 *
 *     const { start } = usePolling(async () => !isPaid(await orderInfo(id)), { interval: (asked) => (asked < 5 ? 1000 : 3000) })
 *     onShow(start)
 */
export function usePolling(ask: () => Promise<unknown>, { interval, stopsOnFailure = false }: PollingOptions) {
  const surface = inject(surfaceKey)!
  const isPolling = ref(false)
  let isAsking = false
  let beginsLater = false
  let starts = 0
  let asked = 0
  let timer: ReturnType<typeof setTimeout>

  function schedule() {
    timer = setTimeout(round, typeof interval === 'number' ? interval : interval(asked))
  }

  function begin() {
    if (beginsLater) schedule()
    else void round()
  }

  async function round(): Promise<void> {
    const mine = starts
    let goesOn = !stopsOnFailure
    isAsking = true
    asked++
    try {
      goesOn = (await ask()) !== false
    } catch (failure) {
      throwFault(failure)
    } finally {
      isAsking = false
      // Started anew while the old question was on its way: what it answered counts no more.
      if (isPolling.value && mine !== starts) begin()
      else if (isPolling.value && goesOn) schedule()
      else isPolling.value = false
    }
  }

  /** Asks at once, or after the first interval. Nothing starts on a hidden page. */
  function start({ isLater = false } = {}) {
    if (!surface.visible.value) return
    clearTimeout(timer)
    isPolling.value = true
    beginsLater = isLater
    starts++
    asked = 0
    if (!isAsking) begin()
  }

  function stop() {
    isPolling.value = false
    clearTimeout(timer)
  }

  onHide(stop)
  onUnload(stop)
  return { isPolling: readonly(isPolling), start, stop }
}
