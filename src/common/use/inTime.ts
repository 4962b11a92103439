import { type TransportFailure, inBackground, isInBackground, report } from '@/common/request'

type Options = {
  /** Milliseconds */
  patience?: number
  /** The step goes on without the answer, so nobody needs to hear of a failure. In the background nobody does. */
  isQuiet?: boolean
}

const TOO_LATE: TransportFailure = { errMsg: 'request:fail timeout' }

/** Fails when the signal comes, whatever the phone still waits for. */
export const ended = (signal: AbortSignal) =>
  new Promise<never>((_, reject) => {
    if (signal.aborted) reject(TOO_LATE)
    signal.addEventListener('abort', () => reject(TOO_LATE))
  })

/**
 * A side question that a step waits for. Without an answer after 10 s it has failed, and the requests that it began
 * with end. What a failure means is the step's to say.
 *
 *     const { data } = await inTime(() => queryFullyBooked({ searchType }))
 */
export async function inTime<Answer>(
  ask: () => Promise<Answer>,
  { patience = 10_000, isQuiet = isInBackground() }: Options = {},
): Promise<Answer> {
  const ending = new AbortController()
  const limit = setTimeout(() => ending.abort(), patience)
  try {
    return await Promise.race([ended(ending.signal), inBackground(ending.signal, ask)])
  } catch (failure) {
    if (!isQuiet && !(failure instanceof Error)) report(failure)
    throw failure
  } finally {
    clearTimeout(limit)
  }
}
