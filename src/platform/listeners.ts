/** A list of functions that are called with each piece of news. */
export function listeners<T = void>() {
  const all = new Set<(news: T) => void>()
  return {
    /** Returns the function that removes the listener. */
    add(listener: (news: T) => void): () => void {
      // Each call adds a function of its own, so that a listener that was added twice can be removed once.
      const own = (news: T) => listener(news)
      all.add(own)
      return () => void all.delete(own)
    },
    tell(news: T) {
      for (const listener of [...all]) listener(news)
    },
    isEmpty: () => all.size === 0,
  }
}
