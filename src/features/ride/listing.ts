/** Milliseconds, like the other times here. An order may appear in the back end's list so long after it was sent. */
export const LISTED_WITHIN = 10_000
const EVERY = 2000
const LONGEST_LOOK = 10_000
/** So long the last look waits at least. Without its answer the passenger would hear that a taxi may be on its way. */
const LAST_PATIENCE = 5000

/**
 * The time until the next look, after a list without the order in doubt. Nothing if the order counts as never arrived.
 * `age` is the time since the order was sent, and `looked` the time since the first look, both when the list was asked
 * for.
 */
export function nextLook({ age, looked }: { age: number; looked: number }): number | undefined {
  const left = Math.min(LISTED_WITHIN - age, LONGEST_LOOK - looked)
  return left > 0 ? Math.min(EVERY, left) : undefined
}

/** The time that a look may still wait for its next answer. */
export const patienceAt = (looked: number) => Math.max(LAST_PATIENCE, LONGEST_LOOK - looked)
