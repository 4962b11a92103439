import { type Component, computed, onUnmounted, ref } from 'vue'
import { missingParts, renewApp, tryAgain } from '@/shell/late'
import type { Load } from './load'

/** How the file of a `lateComponent` comes. A tap on «Try again» also looks for a newer release, as a page's does. */
export function useLatePart(part: Component): Load {
  let hasGone = false
  onUnmounted(() => (hasGone = true))
  return {
    state: computed(() => missingParts.get(part) ?? 'here'),
    refusal: ref(''),
    async retry() {
      missingParts.set(part, 'waiting')
      tryAgain()
      await renewApp(() => missingParts.has(part) && !hasGone)
    },
  }
}
