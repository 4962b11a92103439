import { type Ref, nextTick, watch } from 'vue'

/**
 * Takes the focus along when another panel follows. Otherwise it would fall to the page's beginning, and a passenger who
 * hears the screen would lose their place. `foot` holds the tools over the panel, and the panel.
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
