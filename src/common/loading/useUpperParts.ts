import { until } from '@vueuse/core'
import { type Ref, ref, shallowRef } from 'vue'
import { onPullDownRefresh, onShow } from '@/shell/lifecycle'
import { useDelay } from '../time/useDelay'
import type { Load } from './loadState'

/** Milliseconds that rows which have come wait for the parts over them. */
const PATIENCE = 2000

type Part = Pick<Load, 'state' | 'retry'>

/**
 * Parts over a list that load by themselves: banners, tags, tabs. Once the rows are here, they wait 2 s at most for these
 * answers. A part that comes or goes later changes the page only at its next show or pull-down, so that nothing moves
 * under the finger.
 *
 *     const upper = useUpperParts()
 *     const adverts = useExtra(async () => (await advertList({ adPage })).data)
 *     const banners = upper.hold(adverts.record, adverts)
 *     const deals = usePagedList(load, { upper })
 */
export function useUpperParts() {
  const delay = useDelay()
  const parts: Part[] = []
  const updates: (() => void)[] = []
  /** The parts are ready. Buttons between the parts and the rows appear then. */
  const isReady = ref(false)
  let ready: Promise<void> | undefined
  /** Undefined until the first rows have come or failed. Nothing can move before, so the 2 s begin then. */
  const hasRows = ref<boolean>()

  function show() {
    updates.forEach((update) => update())
    isReady.value = true
  }

  /** Only waits for the parts. Each shows as soon as it comes, even if that is late. */
  const awaits = (...live: Part[]) => void parts.push(...live)

  /** The part as the page shows it now, which may be older than the part itself. */
  function hold<Value>(part: Readonly<Ref<Value>>, load: Part): Readonly<Ref<Value>> {
    const shown = shallowRef(part.value)
    awaits(load)
    updates.push(() => (shown.value = part.value))
    return shown
  }

  const askAgain = () => parts.forEach(({ state, retry }) => state.value === 'failed' && retry())
  const areAnswered = () => until(() => parts.every(({ state }) => state.value !== 'waiting')).toBe(true)
  const areLate = async () => {
    await until(hasRows).changed()
    await delay(PATIENCE)
  }

  async function before<Rows>(rows: Promise<Rows>): Promise<Rows> {
    if (!ready) askAgain()
    const mine = (ready ??= Promise.race([areAnswered(), areLate()]).then(show))
    try {
      const answer = await rows
      hasRows.value = true
      return answer
    } finally {
      hasRows.value ??= false
      await mine
      // If the passenger retries a failed list, the parts that have arrived by then are shown.
      if (!hasRows.value) ready = hasRows.value = undefined
    }
  }

  /** Waits anew at the next `before`, since the parts now belong to another passenger. */
  function restart() {
    ready = hasRows.value = undefined
    isReady.value = false
  }

  const renew = () => isReady.value && show()

  onShow(renew)
  onPullDownRefresh(() => {
    renew()
    askAgain()
  })

  return { isReady, awaits, hold, before, restart }
}

export type UpperParts = ReturnType<typeof useUpperParts>
