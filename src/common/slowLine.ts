/** Milliseconds that a step waits for an answer at most. */
export const LONGEST_WAIT = 30_000
/** A call is given up after a minute. Only a phone that sleeps meanwhile makes it wait longer. */
const MINUTE = 60_000

/** Milliseconds that the back end's last answer took, or that a later call has waited in vain. */
let lag = 0

/** Notes how long a call waits. */
export function timed<Answer>(call: Promise<Answer>): Promise<Answer> {
  const begin = performance.now()
  const note = (least: number) => {
    const waited = Math.max(least, performance.now() - begin)
    if (waited < MINUTE) lag = waited
  }
  call.then(
    () => note(0),
    () => note(lag),
  )
  return call
}

/**
 * Milliseconds that a step waits for an answer. On a slow line it is more than usual, up to 30 s: a call that is given up
 * and made again would never be answered there.
 */
export const patienceNow = (usual = 10_000) => Math.max(usual, Math.min(2 * lag, LONGEST_WAIT))
