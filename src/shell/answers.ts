import { onMounted, watch } from 'vue'
import { usePage } from './page'

/**
 * Hears the answer that a page opened from here has given by `useReply`, also when the browser has reloaded the app in
 * between. Each answer is given once, after the show hooks. It waits for a listener in a component that is drawn later,
 * until a newer answer takes its place.
 */
export function onAnswer<Answer>(name: string, listener: (answer: Answer) => void): void {
  const { answers, visible } = usePage()

  function give() {
    if (!visible.value || !answers.has(name)) return
    const answer = answers.get(name) as Answer
    answers.delete(name)
    listener(answer)
  }

  onMounted(give)
  watch(visible, give, { flush: 'post' })
}
