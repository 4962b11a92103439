import { reloadQuietly } from '@/common/reloadQuietly'
import { onShow } from '@/shell/lifecycle'

/** Runs a step whenever the passenger comes back to the page, but not when it opens. Its calls show no failure. */
export function onReturn(step: () => unknown) {
  let isReturn = false
  onShow(() => {
    if (isReturn) void reloadQuietly(step)
    isReturn = true
  })
}
