/** Heights of the map above the panel, in px, for a panel that is fully open, in the middle, or lowered. */
export type Heights = { min: number; mid: number; max: number }

/** The px of a drag that moves the panel to another height. After a shorter one it goes back. */
const LEAST_MOVE = 80
/** With the panel in the middle, the map is lower than the panel by this many px. */
const ABOVE_HALF = 80
/** Heights in rpx: the part of the open panel's head under the status bar, and the lowered panel. */
const OPEN_EDGE = 40
const LOWERED = 228

type Window = { width: number; height: number; top: number; bar?: number }

/** A bar that comes at the foot of the page leaves the panel in its place, save the lowered one. */
export function heightsOf({ width, height, top, bar = 0 }: Window): Heights {
  const rpx = (length: number) => (length * width) / 750
  return { min: top + rpx(OPEN_EDGE), mid: Math.ceil((height + bar) / 2) - ABOVE_HALF, max: height - rpx(LOWERED) }
}

/** The height during a drag, in which the panel follows the finger. */
export function follow(start: number, moved: number, { min, max }: Heights): number {
  return Math.min(max, Math.max(min, start + moved))
}

/** The height after a drag. `moved` is positive downwards. */
export function settle(start: number, moved: number, heights: Heights): number {
  if (Math.abs(moved) <= LEAST_MOVE) return start
  const left = follow(start, moved, heights)
  const border = heights.mid + LEAST_MOVE
  if (moved > 0) return left > border ? heights.max : heights.mid
  return left < border ? heights.min : heights.mid
}
