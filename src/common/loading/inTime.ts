import { type TransportFailure, inBackground, isInBackground, report } from '@/common/request'
import { patienceNow, patienceSoFar } from '@/common/slowLine'

type Options = {
  /** Milliseconds. By default they follow from how slow the line is. */
  patience?: number
  /** The step can go on without the answer, so no failure is shown. */
  isQuiet?: boolean
}

const TOO_LATE: TransportFailure = { errMsg: 'request:fail timeout' }

/** Fails when the signal comes, even if the phone still waits for an answer. */
export const ended = (signal: AbortSignal) =>
  new Promise<never>((_, reject) => {
    if (signal.aborted) reject(TOO_LATE)
    signal.addEventListener('abort', () => reject(TOO_LATE))
  })

/**
 * Makes a call that a step waits for, but not for long. Without an answer after 10 s, or later on a slow line, it
 * fails, and its requests end. The step decides what a failure means.
 *
 *     const { data } = await inTime(() => queryFullyBooked({ searchType }))
 */
export async function inTime<Answer>(
  ask: () => Promise<Answer>,
  { patience, isQuiet = isInBackground() }: Options = {},
): Promise<Answer> {
  const ending = new AbortController()
  const begin = performance.now()
  let limit = setTimeout(endOrWait, patience ?? patienceNow())

  /** Other answers may have shown meanwhile that the line is slow. */
  function endOrWait() {
    const left = patience ? 0 : begin + patienceSoFar() - performance.now()
    if (left > 0) limit = setTimeout(endOrWait, left)
    else ending.abort()
  }

  try {
    return await Promise.race([ended(ending.signal), inBackground(ending.signal, ask)])
  } catch (failure) {
    if (!isQuiet && !(failure instanceof Error)) report(failure)
    throw failure
  } finally {
    clearTimeout(limit)
  }
}
