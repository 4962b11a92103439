/** A phone that is off by less is believed: a day that becomes a moment, and a text again, must stay the same day. */
export const TOLERANCE = 30_000

/** Milliseconds by which the back end's clock is ahead of the phone's, which some people set wrong on purpose. */
export let lead = 0

/** Compares the clocks by the `Date` header of an answer. After a long wait it tells nothing: the phone may have slept. */
export function compareClocks(date: string | null, askedAt: number) {
  const now = Date.now()
  const found = Date.parse(date ?? '') - now
  if (now - askedAt < TOLERANCE && Math.abs(found - lead) >= TOLERANCE) lead = found
}
