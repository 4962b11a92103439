/**
 * Milliseconds by which the phone's clock may be wrong. Correcting smaller differences could move a day into the day
 * before, when it becomes a moment and a text again.
 */
export const TOLERANCE = 30_000

/**
 * Milliseconds by which the back end's clock is ahead of the phone's. Some people set their phone's clock wrong on
 * purpose.
 */
export let lead = 0

/**
 * Compares the clocks by the `Date` header of an answer. An answer that took long is ignored, since the phone may have
 * slept.
 */
export function compareClocks(date: string | null, askedAt: number) {
  const now = Date.now()
  const found = Date.parse(date ?? '') - now
  if (now - askedAt < TOLERANCE && Math.abs(found - lead) >= TOLERANCE) lead = found
}
