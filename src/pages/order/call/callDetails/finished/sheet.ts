/** Heights of the finished ride's sheet, in px. */
export const COLLAPSED = 352
export const EXPANDED = 602
/** A shorter drag puts the sheet back. */
const DECISIVE = 30

/** `pulled`: px that the finger has gone up since the drag began. */
export const heightWhileDragged = (startHeight: number, pulled: number) =>
  Math.min(EXPANDED, Math.max(COLLAPSED, startHeight + pulled))

export function heightAtRest(startHeight: number, pulled: number): number {
  if (Math.abs(pulled) <= DECISIVE) return startHeight
  return pulled > 0 ? EXPANDED : COLLAPSED
}
