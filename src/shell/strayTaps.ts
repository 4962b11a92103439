/** Milliseconds within which nobody can find and choose another button. */
export const DOUBLE_TAP = 400
/** The distance in px between the two taps of a finger that bounces. */
const REACH = 30

const layerOf = ({ target }: Event) => (target as Element).closest('.page-frame, [role=dialog]')

/**
 * The first half of a double tap opens or closes a page or a sheet, and the second lands on what has come there: it
 * would choose a place, or close the sheet again. Such a tap is dropped. Both listeners go before all others.
 */
export function strayTaps() {
  let last: { at: number; x: number; y: number; layer: Element | null } | undefined
  let isStray = false

  function press(event: PointerEvent) {
    const { pointerType, clientX, clientY } = event
    const isBounce =
      last && performance.now() - last.at < DOUBLE_TAP && Math.hypot(clientX - last.x, clientY - last.y) < REACH
    isStray = pointerType === 'touch' && Boolean(isBounce) && layerOf(event) !== last!.layer
  }

  function click(event: MouseEvent) {
    // A click by the keyboard has no count.
    if (isStray && event.detail > 0) {
      event.stopPropagation()
      event.preventDefault()
    } else last = { at: performance.now(), x: event.clientX, y: event.clientY, layer: layerOf(event) }
    isStray = false
  }

  return { press, click }
}
