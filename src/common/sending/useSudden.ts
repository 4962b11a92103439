import { refAutoReset } from '@vueuse/core'
import { type WatchSource, watch } from 'vue'

/**
 * True for half a second after a part of the page has come or moved by itself. Taps in that time were meant for what
 * was there before, so the part must take none. The ref can also be set, for changes that have no source of their own.
 *
 *     const isSudden = useSudden(() => choices)
 *     <ul :inert="isSudden">
 */
export function useSudden(...changes: WatchSource[]) {
  const isSudden = refAutoReset(false, 500)
  watch(changes, () => (isSudden.value = true))
  return isSudden
}
