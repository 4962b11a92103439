/** Asks for each answer once. A failure isn't kept. */
export function remembering<Query extends unknown[], Answer>(ask: (...query: Query) => Promise<Answer>) {
  const answers = new Map<string, Promise<Answer>>()
  return (...query: Query): Promise<Answer> => {
    const key = JSON.stringify(query)
    const answer = answers.get(key) ?? ask(...query)
    answers.set(key, answer)
    answer.catch(() => answers.delete(key))
    return answer
  }
}
