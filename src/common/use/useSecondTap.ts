import { useEventListener } from '@vueuse/core'
import { onShow } from '@/shell/lifecycle'
import { DOUBLE_TAP } from '@/shell/strayTaps'

/**
 * The first half of a double tap closes a sheet or changes the page, and the second lands on what lay under it.
 * The shell drops it where a finger has stayed in its place. A button that orders or pays wants none at all, be it a
 * mouse's or one on the same page, and asks whether the tap at hand is such a one.
 *
 *     const isSecondTap = useSecondTap()
 *     const press = () => isSecondTap() || send()
 */
export function useSecondTap() {
  let before = 0
  /** Of a finger. Browsers count a mouse's clicks, but not all of them count a finger's. */
  let isQuick: boolean | undefined
  let isSecond = false

  function down({ pointerType }: PointerEvent) {
    isQuick = pointerType === 'touch' ? performance.now() - before < DOUBLE_TAP : undefined
  }

  /** A key's click has no count. */
  function click({ detail: count }: MouseEvent) {
    isSecond = count > 0 && (isQuick ?? count > 1)
    before = performance.now()
  }

  useEventListener(document, 'pointerdown', down, { capture: true })
  useEventListener(document, 'click', click, { capture: true })
  // The tap that opened the page came before anybody listened.
  onShow(() => void (before = performance.now()))
  return () => isSecond
}
