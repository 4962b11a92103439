import { type Ref, ref, watchEffect } from 'vue'

/** Turns on with the first showing and stays on: a window's file is loaded when it is needed, and it can close gracefully. */
export function useOnceShown(isShown: () => boolean): Ref<boolean> {
  const wasShown = ref(false)
  watchEffect(() => {
    if (isShown()) wasShown.value = true
  })
  return wasShown
}
