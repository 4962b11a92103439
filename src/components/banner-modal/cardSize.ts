/** The card's proportion, in rpx. */
const WIDTH = 710
const HEIGHT = 946
/** A window counts as wide, like a tablet's, if its width is at least this share of its height. */
const WIDE = 0.6

export function cardSize(window: { width: number; height: number }): { width: string; height: string } {
  if (window.width / window.height <= WIDE) return { width: '710rpx', height: '946rpx' }
  const height = window.height * 0.75
  return { width: `${(height * WIDTH) / HEIGHT}px`, height: `${height}px` }
}
