/** Functions that want to hear of something. */
export function listeners<T = void>() {
  const all = new Set<(news: T) => void>()
  return {
    /** Gives back the function that ends it. */
    add(listener: (news: T) => void): () => void {
      // A function of its own for each call, so that one listener can be added twice and ended once.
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
