import { ref, shallowRef } from 'vue'
import { useNewest } from '@/common/use/useNewest'
import { throwFault } from '@/common/util/fault'
import { type Suggestion, suggestionOf } from './keywords'

/** A business's call for the names that go with a text. */
export type Suggest = (query: { keyword: string }) => Promise<{ data: string[] | null }>

/** The text of a search box, and the suggestions for it: always those of the newest text. */
export function useSearchBox(suggest: Suggest, firstText = '') {
  const newest = useNewest()
  const text = ref(firstText)
  const suggestions = shallowRef<Suggestion[]>([])

  async function namesFor(keyword: string) {
    return keyword ? ((await suggest({ keyword })).data ?? []).filter(Boolean) : []
  }

  /** Each answer makes a new list, also an empty one; a failure leaves the old one. */
  function ask() {
    const typed = text.value.trim()
    newest(namesFor(typed)).then(
      (names) => (suggestions.value = names.map((name) => suggestionOf(name, typed))),
      throwFault,
    )
  }

  function type(typed: string) {
    text.value = typed
    ask()
  }

  return { text, suggestions, ask, type }
}
