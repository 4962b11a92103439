import { onScopeDispose, ref, watch } from 'vue'
import { type Suggest, useSearchBox } from './useSearchBox'

/**
 * Milliseconds for which the panel stays open after the box has lost the focus, so that a tap on the panel still
 * counts.
 */
const CLOSING = 150
/** Milliseconds after clearing the box in which a lost focus is ignored, since some keyboards drop it then. */
const KEPT_OPEN = 300

/** The search box over a list of results, with the panel of history or suggestions that covers the results. */
export function useSearchPanel(suggest: Suggest, firstText: string) {
  const box = useSearchBox(suggest, firstText)
  const isOpen = ref(false)
  let awaitsSuggestions = false
  let keptUntil = 0
  let closing: ReturnType<typeof setTimeout> | undefined

  function settle(isShown: boolean) {
    clearTimeout(closing)
    awaitsSuggestions = false
    isOpen.value = isShown
  }

  function focus() {
    if (!box.text.value) return settle(true)
    clearTimeout(closing)
    awaitsSuggestions = true
    box.ask()
  }

  function blur() {
    awaitsSuggestions = false
    if (Date.now() >= keptUntil) closing = setTimeout(settle, CLOSING, false)
  }

  function clear() {
    keptUntil = Date.now() + KEPT_OPEN
    settle(true)
  }

  /** Closes the panel and shows the searched text in the box. */
  function closeWith(keyword: string) {
    box.text.value = keyword
    settle(false)
  }

  watch(box.suggestions, () => awaitsSuggestions && settle(true))
  onScopeDispose(() => clearTimeout(closing))
  return { box, isOpen, focus, blur, clear, closeWith }
}
