import type { Id } from '@/common/api/call'

export type Keyword = { id: Id; label: string }

/** The id of the hint that shows if the operator has set no keyword. */
export const NO_KEYWORD = 999

/** The keyword that was shown on the page before. */
export function presetOf({ keyId = '', keyword = '' }: Record<string, string | undefined>): Keyword {
  return Number(keyId) === NO_KEYWORD ? { id: '', label: '' } : { id: keyId, label: keyword }
}

/**
 * The text that a search looks for, and the operator's keyword that it counts for. `hint` is the text in the empty box.
 */
export function searchOf(typed: string, hint: string, preset?: Keyword): { keyword: string; countedId?: Id } {
  // Keyboards add a blank after a word that they complete.
  const text = typed.trim()
  const keyword = text || preset?.label || ''
  return { keyword: keyword === hint ? '' : keyword, countedId: (!text && preset?.id) || undefined }
}

export type Suggestion = { name: string; before: string; match: string; after: string }

/** A name, split at the first place where it contains the typed text. */
export function suggestionOf(name: string, typed: string): Suggestion {
  const place = name.indexOf(typed)
  if (place < 0) return { name, before: name, match: '', after: '' }
  return { name, before: name.slice(0, place), match: typed, after: name.slice(place + typed.length) }
}
