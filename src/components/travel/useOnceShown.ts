import { type Ref, ref, watchEffect } from 'vue'

/**
 * Becomes true when something first shows, and stays true. So a window's file loads only when it is needed, and the
 * window can close with its animation.
 */
export function useOnceShown(isShown: () => boolean): Ref<boolean> {
  const wasShown = ref(false)
  watchEffect(() => {
    if (isShown()) wasShown.value = true
  })
  return wasShown
}
