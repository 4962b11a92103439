/** Heights of the map above the panel, in px: the panel is fully open, in the middle, lowered. */
export type Heights = { min: number; mid: number; max: number }

/** A finger that moved no further has changed its mind. */
const LEAST_MOVE = 80
/** The middle leaves so much less to the map than to the panel. */
const ABOVE_HALF = 80
/** Of the open panel's head under the status bar, and of the lowered panel, in rpx. */
const OPEN_EDGE = 40
const LOWERED = 228

type Window = { width: number; height: number; top: number }

export function heightsOf({ width, height, top }: Window): Heights {
  const rpx = (length: number) => (length * width) / 750
  return { min: top + rpx(OPEN_EDGE), mid: Math.ceil(height / 2) - ABOVE_HALF, max: height - rpx(LOWERED) }
}

/** While a finger is on the panel it follows. */
export function follow(start: number, moved: number, { min, max }: Heights): number {
  return Math.min(max, Math.max(min, start + moved))
}

/** Where the panel comes to rest; `moved` is positive downwards. */
export function settle(start: number, moved: number, heights: Heights): number {
  if (Math.abs(moved) <= LEAST_MOVE) return start
  const left = follow(start, moved, heights)
  const border = heights.mid + LEAST_MOVE
  if (moved > 0) return left > border ? heights.max : heights.mid
  return left < border ? heights.min : heights.mid
}
