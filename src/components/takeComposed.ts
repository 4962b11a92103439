import type { Ref } from 'vue'

/** What the field makes of a text. */
type Rule = { maxlength?: number; formatter?: (typed: string) => string }

/**
 * The library's field holds back the word that the keyboard is composing, and Android's compose Latin words too: searches
 * at each letter, and buttons that leave the focus in the field, would miss it. What the field would cut or change waits,
 * since that ends the composing.
 */
export function takeComposed({ target, isComposing }: InputEvent, text: Ref<string>, rule: Rule = {}) {
  const { maxlength = Infinity, formatter = (typed) => typed } = rule
  const { value, composing: isHeldBack } = target as HTMLInputElement & { composing?: boolean }
  if (!isHeldBack) return
  // Where a word was sent or cleared away in the middle, the library goes on waiting for its end.
  const isAsTyped = [...value].length <= maxlength && formatter(value) === value
  if (!isComposing || isAsTyped) text.value = value
}
