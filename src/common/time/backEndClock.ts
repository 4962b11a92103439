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

/** The lead that the last answer has told. */
let lastTold = 0

/**
 * Compares the clocks by the `Date` header of an answer. A new lead counts only when two answers in a row agree, since a
 * single one may come from a machine whose clock is wrong. An answer that took long is ignored, since the phone may have
 * slept.
 */
export function compareClocks(date: string | null, askedAt: number) {
  const now = Date.now()
  if (!date || now - askedAt >= TOLERANCE) return
  const told = Date.parse(date) - now
  if (Math.abs(told - lastTold) < TOLERANCE && Math.abs(told - lead) >= TOLERANCE) lead = told
  lastTold = told
}
