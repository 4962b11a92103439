import { wait } from './time/wait'

/** Milliseconds that a step waits for an answer at most. */
export const LONGEST_WAIT = 30_000
const SECOND = 1000
/** Milliseconds after which an answer may have got lost on a usual line. On a slow one it is more. */
const LATE = 5000
/** A call is given up after a minute. Only a phone that sleeps meanwhile makes it wait longer. */
const MINUTE = 60_000

/** Milliseconds that the back end's last answer took, and those that a later call has waited in vain. */
let [answered, silent] = [0, 0]
/** The number of answers so far. */
let answers = 0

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

/**
 * Call it when a question goes out. The function that it gives resolves when the answer is late although others have come
 * meanwhile. Without any, it is the line that is slow.
 */
export function overdue(): () => Promise<void> {
  const [begin, before] = [performance.now(), answers]
  const left = () => begin + (answers === before ? LONGEST_WAIT : patienceSoFar(LATE)) - performance.now()
  return async () => {
    while (left() > 0) await wait(Math.min(left(), SECOND))
  }
}

/**
 * Resolves when a step has waited long enough for two answers, one after the other: after 10 s, or later if the answers
 * that come meanwhile are late ones. It counts second by second: a phone that is put away stops the app, and no answer
 * comes then.
 *
 *     await Promise.race([areasAndTheirPoints, patienceForTwo()])
 */
export async function patienceForTwo(): Promise<void> {
  for (let waited = 0; waited < Math.min(2 * patienceSoFar(LATE), LONGEST_WAIT); waited += SECOND) await wait(SECOND)
}
