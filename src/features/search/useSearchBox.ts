import { ref, shallowRef } from 'vue'
import { useNewest } from '@/common/loading/useNewest'
import { rethrowBug } from '@/common/rethrowBug'
import { type Suggestion, suggestionOf } from './keywords'

/** A business's call for names that fit a text. */
export type Suggest = (query: { keyword: string }) => Promise<{ data: string[] | null }>

/** The text of a search box, and the suggestions for its newest text. */
export function useSearchBox(suggest: Suggest, firstText = '') {
  const newest = useNewest()
  const text = ref(firstText)
  const suggestions = shallowRef<Suggestion[]>([])

  async function namesFor(keyword: string) {
    return keyword ? ((await suggest({ keyword })).data ?? []).filter(Boolean) : []
  }

  /** Loads the suggestions. Each answer replaces the list, even an empty one. After a failure the old list stays. */
  function ask() {
    const typed = text.value.trim()
    newest(namesFor(typed)).then(
      (names) => (suggestions.value = names.map((name) => suggestionOf(name, typed))),
      rethrowBug,
    )
  }

  function type(typed: string) {
    text.value = typed
    ask()
  }

  return { text, suggestions, ask, type }
}
