/** Milliseconds that a step waits for an answer at most. */
export const LONGEST_WAIT = 30_000
/** A call is given up after a minute. Only a phone that sleeps meanwhile makes it wait longer. */
const MINUTE = 60_000

/** Milliseconds that the back end's last answer took, and those that a later call has waited in vain. */
let [answered, silent] = [0, 0]

/** The number of answers so far. */
export let answers = 0

/** Notes how long a call waits. */
export function timed<Answer>(call: Promise<Answer>): Promise<Answer> {
  const begin = performance.now()
  const note = (isAnswered: boolean) => {
    if (isAnswered) answers++
    const waited = performance.now() - begin
    if (waited > MINUTE) return
    if (isAnswered) answered = waited
    silent = isAnswered ? 0 : Math.max(silent, waited)
  }
  call.then(
    () => note(true),
    () => note(false),
  )
  return call
}

const patienceFor = (lag: number, usual: number) => Math.max(usual, Math.min(2 * lag, LONGEST_WAIT))

/**
 * Milliseconds that a step waits for an answer. On a slow line it is more than usual, up to 30 s: a call that is given up
 * and made again would never be answered there.
 */
export const patienceNow = (usual = 10_000) => patienceFor(Math.max(answered, silent), usual)

/**
 * The same for a step that waits already, or that can go on without an answer. Late answers make it longer, but not
 * other calls that hang beside it.
 */
export const patienceSoFar = (usual = 0) => patienceFor(answered, usual)
