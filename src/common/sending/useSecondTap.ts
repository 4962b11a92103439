import { useEventListener } from '@vueuse/core'
import { onShow } from '@/shell/lifecycle'
import { DOUBLE_TAP, isBounce } from '@/shell/strayTaps'

/**
 * Tells the second half of a double tap. The first half closes a sheet or changes the page, and the second lands on
 * what lay under it. The shell drops second taps of a finger that has stayed in its place. A button that orders or pays
 * must also ignore those of a mouse and those on the same page, so it asks here.
 *
 *     const isSecondTap = useSecondTap()
 *     const press = () => isSecondTap() || send()
 */
export function useSecondTap() {
  let last: { at: number; x: number; y: number } | undefined
  let shownAt = 0
  /**
   * Whether a finger has just tapped for the second time. Browsers count a mouse's clicks, but not all of them count a
   * finger's.
   */
  let isQuick: boolean | undefined
  let isSecond = false

  function down(event: PointerEvent) {
    // On a slow phone the page comes late, under a finger that taps again because nothing has happened.
    const hasJustCome = performance.now() - shownAt < DOUBLE_TAP
    isQuick = event.pointerType === 'touch' ? hasJustCome || Boolean(isBounce(last, event)) : undefined
  }

  /** A click by the keyboard has no count. */
  function click({ detail: count, clientX: x, clientY: y }: MouseEvent) {
    isSecond = count > 0 && (isQuick ?? count > 1)
    last = { at: performance.now(), x, y }
  }

  useEventListener(document, 'pointerdown', down, { capture: true })
  useEventListener(document, 'click', click, { capture: true })
  onShow(() => void (shownAt = performance.now()))
  return () => isSecond
}
