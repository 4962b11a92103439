import type { Id } from '@/common/api/call'

export type Keyword = { id: Id; label: string }

/** The id of the hint that stands in where the operator has set no keyword. */
export const NO_KEYWORD = 999

/** The keyword that the opener of a search page showed. */
export function presetOf({ keyId = '', keyword = '' }: Record<string, string | undefined>): Keyword {
  return Number(keyId) === NO_KEYWORD ? { id: '', label: '' } : { id: keyId, label: keyword }
}

/** What a search with this text looks for, and which of the operator's keywords it counts for. `hint` is the empty box's text. */
export function searchOf(typed: string, hint: string, preset?: Keyword): { keyword: string; countedId?: Id } {
  // Keyboards put a blank after a word that they complete.
  const text = typed.trim()
  const keyword = text || preset?.label || ''
  return { keyword: keyword === hint ? '' : keyword, countedId: (!text && preset?.id) || undefined }
}

export type Suggestion = { name: string; before: string; match: string; after: string }

/** A name, parted at the first place where the typed text stands in it. */
export function suggestionOf(name: string, typed: string): Suggestion {
  const place = name.indexOf(typed)
  if (place < 0) return { name, before: name, match: '', after: '' }
  return { name, before: name.slice(0, place), match: typed, after: name.slice(place + typed.length) }
}
