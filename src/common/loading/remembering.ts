/** Milliseconds for which an answer counts. The app stays open for days, while the operator closes and opens streets. */
const KEPT_FOR = 10 * 60_000

/**
 * Keeps each answer of a call and gives it for some minutes. If the call then fails, the old answer is better than none.
 * Callers don't wait for a request that is still out, since it may never end, but ask again.
 */
export function remembering<Query extends unknown[], Answer>(ask: (...query: Query) => Promise<Answer>) {
  const answers = new Map<string, { answer: Answer; at: number }>()
  return async (...query: Query): Promise<Answer> => {
    const key = JSON.stringify(query)
    const known = answers.get(key)
    if (known && Date.now() - known.at < KEPT_FOR) return known.answer
    try {
      const answer = await ask(...query)
      answers.set(key, { answer, at: Date.now() })
      return answer
    } catch (failure) {
      if (known) return known.answer
      throw failure
    }
  }
}
