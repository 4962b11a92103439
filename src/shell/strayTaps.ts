/** Nobody finds and means another button within so many milliseconds. */
export const DOUBLE_TAP = 400
/** Px by which a finger that bounces may miss its first place. */
const REACH = 30

const layerOf = ({ target }: Event) => (target as Element).closest('.page-frame, [role=dialog]')
/** Not the icon in it, which may be drawn anew. */
const buttonOf = ({ target }: Event) => (target as Element).closest('button, [tabindex]')

/**
 * The first half of a double tap opens or closes a page or a sheet, or takes its row out of a list. The second lands on
 * what has come there: it would choose a place, close the sheet again, or change the next row. Such a tap is dropped.
 * Both listeners go before all others.
 */
export function strayTaps() {
  let last: { at: number; x: number; y: number; layer: Element | null; button: Element | null } | undefined
  let isStray = false

  function press(event: PointerEvent) {
    const { pointerType, clientX, clientY } = event
    const isBounce =
      last && performance.now() - last.at < DOUBLE_TAP && Math.hypot(clientX - last.x, clientY - last.y) < REACH
    const hasMoved = isBounce && (layerOf(event) !== last!.layer || last!.button?.isConnected === false)
    isStray = pointerType === 'touch' && Boolean(hasMoved)
  }

  function click(event: MouseEvent) {
    // A key's click has no count.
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
