import { systemInfo } from '@/platform/system'

/** The size of the app's frame, not of the browser's window. */
export function windowSize(): { width: number; height: number } {
  const { windowWidth, windowHeight } = systemInfo()
  return { width: windowWidth, height: windowHeight }
}

/** Turns a length in rpx into px, for lengths that a script computes. */
export function rpx(length: number): number {
  return (length * windowSize().width) / 750
}
