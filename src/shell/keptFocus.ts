import { type Ref, nextTick, onMounted, watch } from 'vue'

/** When an element can be used again, keyboard and screen reader go on where they left it. */
export function useKeptFocus(element: Readonly<Ref<HTMLElement | null>>, isInert: () => boolean): void {
  let left: Element | null = null
  let hadRing: boolean | undefined

  function take() {
    if (isInert() || !element.value || element.value.contains(document.activeElement)) return
    // A text field doesn't get the focus back, since that would bring up the soft keyboard.
    const place = left?.matches('button, a') && element.value.contains(left) ? (left as HTMLElement) : element.value
    // Chromium takes typed digits for the use of a keyboard, and would frame a button that a finger has tapped.
    place.focus({ preventScroll: true, focusVisible: hadRing })
  }

  onMounted(take)
  watch(isInert, (isNowInert) => {
    if (!isNowInert) return void nextTick(take)
    left = document.activeElement
    hadRing = left?.matches(':focus-visible')
  })
}
