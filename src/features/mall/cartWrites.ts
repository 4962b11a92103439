let writes: Promise<unknown> = Promise.resolve()

/** For each call that changes the passenger's cart. It outlasts its page when the passenger doesn't wait. */
export function changeCart<Answer>(call: Promise<Answer>): Promise<Answer> {
  writes = Promise.allSettled([writes, call])
  return call
}

/** Changes of lines go out one after the other, whichever page makes them, or an older one could arrive last. */
export const writeInTurn = <Answer>(write: () => Promise<Answer>) => changeCart(writes.then(write))

/** Waits for the changes that were made until now; what is read of the cart before is out of date. It never fails. */
export const cartIsWritten = () => writes
