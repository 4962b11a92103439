import { reloadQuietly } from '@/common/sending/reload'
import { onShow } from '@/shell/lifecycle'

/** Loads again, without a word, whenever the passenger comes back to the page. */
export function reloadOnReturn(load: () => unknown) {
  let isReturn = false
  onShow(() => {
    if (isReturn) void reloadQuietly(load)
    isReturn = true
  })
}
