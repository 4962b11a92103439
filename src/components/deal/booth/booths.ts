import type { LifeBooth } from '@/common/api/purchase'

export type ShownBooth = LifeBooth & { pic: string }

export const LAYOUT = { banner: 1, largeStrip: 2, smallStrip: 3, grid: 4 }
/** The `boothType` of the grid's tiles, row by row. */
export const GRID_SLOTS = [4, 5, 6, 7]

/** The size of each strip's pictures, by layout. All lengths in this file are in rpx. */
export const STRIP_TILES: Record<number, { width: number; height: number } | undefined> = {
  [LAYOUT.largeStrip]: { width: 400, height: 200 },
  [LAYOUT.smallStrip]: { width: 240, height: 160 },
}
const GAP = 20
const VISIBLE = 710

export const shownBooths = (booths: LifeBooth[] | null): ShownBooth[] =>
  (booths ?? []).flatMap((booth) => {
    const pic = booth.boothLogoFileIdUrl?.[0]
    return pic ? [{ ...booth, pic }] : []
  })

/** The length of a strip beyond the screen, and the milliseconds of one way. Nothing for a strip that fits. */
export function stripMovement(tileWidth: number, count: number) {
  const overflow = count * tileWidth + (count - 1) * GAP - VISIBLE
  if (overflow <= 0) return null
  return { overflow, duration: overflow <= tileWidth ? 1500 : overflow * 5 }
}
