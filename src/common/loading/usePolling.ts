import { inject, readonly, ref } from 'vue'
import { inBackground, report } from '@/common/request'
import { rethrowBug } from '@/common/rethrowBug'
import { LONGEST_WAIT, patienceNow } from '@/common/slowLine'
import { onHide, onUnload } from '@/shell/lifecycle'
import { surfaceKey } from '@/shell/surface'
import { ended } from './inTime'

type PollingOptions = {
  /** Milliseconds between an answer and the next question. A function gets the number of questions since the start. */
  interval: number | ((asked: number) => number)
  /** If true, a failed try ends the polling. */
  stopsOnFailure?: boolean
  /** If true, the polling goes on while the page is covered or the app is in the background. */
  whileHidden?: boolean
  /** Called after every failed try, also after one that took too long. */
  onFailure?: (failure: unknown) => void
}

/** Makes a call as part of a try: it shows no toast, and fails as soon as the try is given up. */
export type Ask = <Answer>(call: () => Promise<Answer>) => Promise<Answer>

/** The number of failures in a row after which the passenger is told. One lost answer means little. */
const TOLD_AT = 2

/**
 * Asks again and again, one try at a time, until a try gives false, the page is hidden or `stop` is called. If the
 * polling is to go on when the page shows again, call `start` in `onShow`. When several tries in a row fail, the
 * passenger is told once.
 *
 *     const { start } = usePolling(async (ask) => !isPaid(await ask(() => orderInfo(id))), { interval: 3000 })
 *     onShow(start)
 */
export function usePolling(step: (ask: Ask) => Promise<unknown>, options: PollingOptions) {
  const { interval, stopsOnFailure = false, whileHidden = false, onFailure } = options
  const surface = inject(surfaceKey)!
  const isPolling = ref(false)
  /** The current try. A try that was given up changes nothing any more. */
  let running: AbortController | undefined
  let timer: ReturnType<typeof setTimeout>
  let asked = 0
  let failures = 0
  let isSilent = false
  let isGone = false

  function schedule() {
    timer = setTimeout(round, typeof interval === 'number' ? interval : interval(asked))
  }

  function fail(failure: unknown) {
    const isToTell = ++failures === TOLD_AT || stopsOnFailure
    if (isToTell && !isSilent && !(failure instanceof Error)) report(failure)
    onFailure?.(failure)
  }

  async function round(): Promise<void> {
    const mine = (running = new AbortController())
    const ask: Ask = (call) => Promise.race([ended(mine.signal), inBackground(mine.signal, call)])
    // One call may be slow while the others are quick, so each try in vain makes the next one longer.
    const limit = setTimeout(() => mine.abort(), Math.min(patienceNow() * (1 + failures), LONGEST_WAIT))
    let goesOn = !stopsOnFailure
    asked++
    try {
      goesOn = (await Promise.race([step(ask), ended(mine.signal)])) !== false
      failures = 0
    } catch (failure) {
      if (running === mine) fail(failure)
      rethrowBug(failure)
    } finally {
      clearTimeout(limit)
      if (running === mine && goesOn) schedule()
      else if (running === mine) stop()
    }
  }

  /**
   * Asks at once, or after the first interval. A try that is on its way is given up. With `isQuiet` the passenger isn't
   * told of failures.
   */
  function start({ isLater = false, isQuiet = false } = {}) {
    if (isGone || !(whileHidden || surface.visible.value)) return
    stop()
    isSilent = isQuiet
    isPolling.value = true
    asked = 0
    if (isLater) schedule()
    else void round()
  }

  function stop() {
    isPolling.value = false
    clearTimeout(timer)
    running?.abort()
    running = undefined
  }

  if (!whileHidden) onHide(stop)
  onUnload(() => {
    isGone = true
    stop()
  })
  return { isPolling: readonly(isPolling), start, stop }
}
