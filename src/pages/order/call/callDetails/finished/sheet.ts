/** Heights of the finished ride's sheet, in px. */
export const COLLAPSED = 352
export const EXPANDED = 602
/** The px of a drag that opens or closes the sheet. After a shorter one it goes back. */
const DECISIVE = 30

/** The sheet's height during a drag. `pulled` is the px that the finger has moved up. */
export const heightWhileDragged = (startHeight: number, pulled: number) =>
  Math.min(EXPANDED, Math.max(COLLAPSED, startHeight + pulled))

export function heightAtRest(startHeight: number, pulled: number): number {
  if (Math.abs(pulled) <= DECISIVE) return startHeight
  return pulled > 0 ? EXPANDED : COLLAPSED
}
