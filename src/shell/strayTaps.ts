/** Milliseconds within which nobody can find and choose another button. */
export const DOUBLE_TAP = 400
/** The distance in px between the two taps of a finger that bounces. */
const REACH = 30

/** Whether a finger's press is the second half of a double tap. Two quick taps in different places are two taps. */
export const isBounce = (last: { at: number; x: number; y: number } | undefined, { clientX, clientY }: MouseEvent) =>
  last && performance.now() - last.at < DOUBLE_TAP && Math.hypot(clientX - last.x, clientY - last.y) < REACH

const layerOf = ({ target }: Event) => (target as Element).closest('.page-frame, [role=dialog]')
/** The tapped button. The icon in it may be drawn anew, so it isn't remembered. */
const buttonOf = ({ target }: Event) => (target as Element).closest('button, [tabindex]')

/**
 * Drops the second half of a double tap if the first half has changed what lies under the finger. The first half opens
 * or closes a page or a sheet, or removes a row from a list; the second would then choose a place, close the sheet
 * again, or change the next row. Both listeners must run before all others.
 */
export function strayTaps() {
  let last: { at: number; x: number; y: number; layer: Element | null; button: Element | null } | undefined
  let isStray = false

  function press(event: PointerEvent) {
    const hasMoved = isBounce(last, event) && (layerOf(event) !== last!.layer || last!.button?.isConnected === false)
    isStray = event.pointerType === 'touch' && Boolean(hasMoved)
  }

  function click(event: MouseEvent) {
    // A click by the keyboard has no count.
    if (isStray && event.detail > 0) {
      event.stopPropagation()
      event.preventDefault()
    } else {
      const { clientX: x, clientY: y } = event
      last = { at: performance.now(), x, y, layer: layerOf(event), button: buttonOf(event) }
    }
    isStray = false
  }

  return { press, click }
}
