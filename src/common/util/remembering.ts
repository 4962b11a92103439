/** Asks until it has an answer, and keeps that. A request that is still out isn't waited for: it may never end. */
export function remembering<Query extends unknown[], Answer>(ask: (...query: Query) => Promise<Answer>) {
  const answers = new Map<string, Answer>()
  return async (...query: Query): Promise<Answer> => {
    const key = JSON.stringify(query)
    if (!answers.has(key)) answers.set(key, await ask(...query))
    return answers.get(key)!
  }
}
