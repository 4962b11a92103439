import { type Ref, nextTick, onMounted, watch } from 'vue'

/** When an element can be used again, keyboard and screen reader go on where they left it. */
export function useKeptFocus(element: Readonly<Ref<HTMLElement | null>>, isInert: () => boolean): void {
  let left: Element | null = null

  function take() {
    if (isInert() || !element.value || element.value.contains(document.activeElement)) return
    // A text field doesn't get the focus back, since that would bring up the soft keyboard.
    const place = left?.matches('button, a') && element.value.contains(left) ? (left as HTMLElement) : element.value
    place.focus({ preventScroll: true })
  }

  onMounted(take)
  watch(isInert, (isNowInert) => {
    if (isNowInert) left = document.activeElement
    else void nextTick(take)
  })
}
