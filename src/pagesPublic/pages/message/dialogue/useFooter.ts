import { useEventListener } from '@vueuse/core'
import { computed, onScopeDispose, ref } from 'vue'
import { measureKeyboard, onKeyboardHeight, storedKeyboardHeight } from '@/platform/keyboard'

export type FooterState = 'idle' | 'phrases' | 'typing'

/** The keyboard's height in px until it has been measured. */
const USUAL_KEYBOARD = 346
/** Milliseconds. If the keyboard closes sooner, the page has closed it and not the passenger. */
const SPARED = 500

/** The part under the input line: nothing, the phrases, or the keyboard. */
export function useFooter() {
  /** The phrases are open from the start. If the first messages opened them, they would come up under a finger. */
  const state = ref<FooterState>('phrases')
  const keyboardHeight = ref(storedKeyboardHeight() || USUAL_KEYBOARD)
  const shownKeyboard = ref(0)
  /** The px by which the window has shrunk. Some phones make room for their keyboard in this way. */
  const shrunk = ref(0)
  let fullHeight = innerHeight
  let sparedUntil = 0

  function switchTo(next: FooterState) {
    sparedUntil = Date.now() + SPARED
    state.value = next
  }

  /** Opens the phrases for an answer to new messages, unless the passenger is typing. */
  function offerPhrases() {
    if (state.value !== 'typing') state.value = 'phrases'
  }

  async function measure() {
    if (storedKeyboardHeight()) return
    const height = await measureKeyboard()
    keyboardHeight.value = height || keyboardHeight.value
    if (height && state.value !== 'typing') switchTo('phrases')
  }

  onScopeDispose(
    onKeyboardHeight((height) => {
      shownKeyboard.value = height
      if (height === 0 && Date.now() >= sparedUntil) state.value = 'idle'
    }),
  )
  useEventListener('resize', () => {
    const hasKeyboard = state.value === 'typing' || document.activeElement?.matches('textarea')
    fullHeight = hasKeyboard ? Math.max(fullHeight, innerHeight) : innerHeight
    shrunk.value = fullHeight - innerHeight
  })

  /** The px of the window that the keyboard covers. */
  const covered = computed(() => Math.max(0, shownKeyboard.value - shrunk.value))

  /** The height of the room below the input line, as a CSS length. */
  const roomBelow = computed(() => {
    if (state.value === 'phrases') return `${keyboardHeight.value}px`
    const hasKeyboard = state.value === 'typing' && (shownKeyboard.value > 0 || shrunk.value > 0)
    return hasKeyboard ? `${covered.value}px` : 'var(--safe-bottom, 0px)'
  })

  return { state, covered, roomBelow, switchTo, offerPhrases, measure }
}

export type Footer = ReturnType<typeof useFooter>
