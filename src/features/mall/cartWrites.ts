let last: Promise<unknown> = Promise.resolve()

/**
 * Sends one change of the passenger's cart at a time, whichever page makes it, or an older one could arrive last. It goes
 * out also when its page has gone.
 */
export function writeInTurn<Answer>(write: () => Promise<Answer>): Promise<Answer> {
  const written = last.then(write)
  last = written.catch(() => {})
  return written
}

/** Over once the changes that were made until now have been answered. It never fails. */
export const cartIsWritten = () => last
