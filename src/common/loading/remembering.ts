/**
 * Keeps the first answer of a call and gives it from then on. Callers don't wait for a request that is still out, since
 * it may never end, but ask again.
 */
export function remembering<Query extends unknown[], Answer>(ask: (...query: Query) => Promise<Answer>) {
  const answers = new Map<string, Answer>()
  return async (...query: Query): Promise<Answer> => {
    const key = JSON.stringify(query)
    if (!answers.has(key)) answers.set(key, await ask(...query))
    return answers.get(key)!
  }
}
