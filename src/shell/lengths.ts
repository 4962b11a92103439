import { systemInfo } from '@/platform/system'

/** The app's frame, not the browser's window. */
export function windowSize(): { width: number; height: number } {
  const { windowWidth, windowHeight } = systemInfo()
  return { width: windowWidth, height: windowHeight }
}

/** The px of a length in rpx, for what a script computes. */
export function rpx(length: number): number {
  return (length * windowSize().width) / 750
}
