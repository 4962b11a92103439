/** All in milliseconds. What was sent may reach the back end's list of orders so much later. */
export const ARRIVAL = 10_000
const EVERY = 2000
const LONGEST_LOOK = 10_000

/**
 * After a list without the order in doubt: the time until the next look, or nothing when the order counts as never
 * arrived. `age` is the order's, `looked` the look's, both at the question.
 */
export function nextLook({ age, looked }: { age: number; looked: number }): number | undefined {
  const left = Math.min(ARRIVAL - age, LONGEST_LOOK - looked)
  return left > 0 ? Math.min(EVERY, left) : undefined
}

/** What a look may still wait for its next answer: a slow network gets a moment also at the end. */
export const patienceAt = (looked: number) => Math.max(EVERY, LONGEST_LOOK - looked)
