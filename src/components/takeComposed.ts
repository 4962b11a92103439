import type { Ref } from 'vue'

/** The limits that a field sets to its text. */
type Rule = { maxlength?: number; formatter?: (typed: string) => string }

/**
 * Takes over the text while the keyboard is still composing a word. The library's field would hold that word back, and
 * Android's keyboards compose Latin words too: a search at each letter, or a button that leaves the focus in the field,
 * would miss it. A text that the field would cut or change has to wait, since changing it ends the composing.
 */
export function takeComposed({ target, isComposing }: InputEvent, text: Ref<string>, rule: Rule = {}) {
  const { maxlength = Infinity, formatter = (typed) => typed } = rule
  const { value, composing: isHeldBack } = target as HTMLInputElement & { composing?: boolean }
  if (!isHeldBack) return
  // If a word was sent or cleared while it was being composed, the library would go on waiting for its end.
  const isAsTyped = [...value].length <= maxlength && formatter(value) === value
  if (!isComposing || isAsTyped) text.value = value
}
