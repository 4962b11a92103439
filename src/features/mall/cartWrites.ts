let writes: Promise<unknown> = Promise.resolve()

/** Notes a call that changes the passenger's cart. The call goes on if the passenger leaves the page. */
export function noteCartWrite<Answer>(call: Promise<Answer>): Promise<Answer> {
  writes = Promise.allSettled([writes, call])
  return call
}

/** Sends changes of lines one after the other, from whichever page. Otherwise an older change could arrive last. */
export const writeInTurn = <Answer>(write: () => Promise<Answer>) => noteCartWrite(writes.then(write))

/**
 * Resolves when all changes made until now have ended. A cart that is loaded earlier would be out of date. Never fails.
 */
export const whenCartIsWritten = () => writes
