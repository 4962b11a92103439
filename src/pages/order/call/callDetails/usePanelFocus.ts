import { type Ref, nextTick, watch } from 'vue'

/**
 * Moves the focus to the next panel when the panel changes. Otherwise the focus would fall to the page's beginning, and
 * a passenger with a screen reader would lose their place. `foot` holds the panel and the tools over it.
 */
export function usePanelFocus(foot: Readonly<Ref<HTMLElement | null>>, panel: Readonly<Ref<unknown>>) {
  const hasFocus = () => foot.value?.contains(document.activeElement)
  watch(panel, async () => {
    if (!hasFocus()) return
    await nextTick()
    const next = foot.value?.querySelector<HTMLElement>('.ride-tools + *')
    if (!next || hasFocus()) return
    next.tabIndex = -1
    next.focus({ preventScroll: true })
  })
}
