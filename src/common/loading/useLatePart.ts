import { type Component, computed, onUnmounted, ref } from 'vue'
import { missingParts, renewApp, tryAgain } from '@/shell/late'
import type { Load } from './loadState'

/** The state of a `lateComponent`'s file. A tap on «Try again» also looks for a newer release, as on a page. */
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
