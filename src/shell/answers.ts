import { onMounted, watch } from 'vue'
import { usePage } from './page'

/**
 * Hears what a page that was opened from here has answered by `useReply`, also when a reload lay between. An answer is
 * given once, after the show hooks. It waits for a component that is drawn later, until a newer one takes its place.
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
