import { refAutoReset, useEventListener } from '@vueuse/core'
import { computed, onScopeDispose, ref, watch } from 'vue'
import { useSudden } from '@/common/sending/useSudden'
import { measureKeyboard, onKeyboardHeight, storedKeyboardHeight } from '@/platform/keyboard'

export type FooterState = 'idle' | 'phrases' | 'typing'

/** The keyboard's height in px until it has been measured. */
const USUAL_KEYBOARD = 346
/** Milliseconds. If the keyboard closes sooner, the page has closed it and not the passenger. */
const SPARED = 500
/** Milliseconds for which the input line waits at its place for the keyboard. */
const PATIENCE = 1000

/** The part under the input line: nothing, the phrases, or the keyboard. */
export function useFooter() {
  /** The phrases are open from the start. If the first messages opened them, they would come up under a finger. */
  const state = ref<FooterState>('phrases')
  /** The input line has just moved by itself, perhaps away from under a finger. */
  const isSudden = useSudden()
  const keyboardHeight = ref(storedKeyboardHeight() || USUAL_KEYBOARD)
  const shownKeyboard = ref(0)
  /** The keyboard is opening. Phones without one have no stored height. */
  const isKeyboardDue = refAutoReset(false, PATIENCE)
  watch(state, (now) => (isKeyboardDue.value = now === 'typing' && storedKeyboardHeight() > 0), { flush: 'sync' })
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
    if (state.value !== 'idle') return
    state.value = 'phrases'
    isSudden.value = true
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
    const hasKeyboard = shownKeyboard.value > 0 || shrunk.value > 0
    if (state.value === 'phrases' || (isKeyboardDue.value && !hasKeyboard)) return `${keyboardHeight.value}px`
    return state.value === 'typing' && hasKeyboard ? `${covered.value}px` : 'var(--safe-bottom, 0px)'
  })

  return { state, isSudden, covered, roomBelow, switchTo, offerPhrases, measure }
}

export type Footer = ReturnType<typeof useFooter>
