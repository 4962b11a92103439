import type { Value } from '@/common/api/call'
import type { Outcome } from './launch'

/** One opening of a bank or wallet, by its moment. `amount`: what it was to take. */
export type Launch = { at: number; amount?: Value }
/** What is known of an order's launches. */
export type Launches = {
  /** Those of which nobody has told yet what came of them, the newest last. */
  untold?: Launch[]
  /** A wallet or a bank's app has told that it took the money. */
  taken?: Launch
}

/** How long a payment is waited for. What isn't booked by then never will be, and must not bar its order for good. */
export const AWAITED_FOR = 30 * 60_000

/** Taken money settles every launch. What came to nothing undoes its own one only: an earlier one may still be paid. */
export function launchesAfter({ untold = [], taken }: Launches, launch: Launch, news: 'opening' | Outcome): Launches {
  if (news === 'paid' || news === 'taken') return { taken: launch }
  if (news === 'opening') return { taken, untold: [...untold, launch] }
  // It tells nothing new, and may come after the passenger has said that nothing was paid.
  if (news === 'opened') return { taken, untold }
  return { taken, untold: untold.filter(({ at }) => at !== launch.at) }
}

/** The passenger says that nothing was paid. That settles every launch of which nobody else has told. */
export const launchesUnpaid = ({ taken }: Launches): Launches => ({ taken, untold: [] })

/** How an order's money stands for who opens its page at this moment. */
export function moneyOf({ untold = [], taken }: Launches, now: number) {
  const isAwaited = ({ at }: Launch) => now - at < AWAITED_FOR
  const isCharged = taken !== undefined
  const isTaken = isCharged && isAwaited(taken)
  return {
    /** Also long ago: of an order that has closed it is owed back. */
    isCharged,
    /** It waits to be booked: the order can neither be paid nor cancelled. */
    isTaken,
    /** Perhaps it was paid. Who pays again or cancels is asked. */
    isUntold: !isTaken && (isCharged || untold.some(isAwaited)),
    /** Also long ago: a bank was opened, and nobody has told that it took nothing. */
    mayHavePaid: isCharged || untold.length > 0,
    amount: (taken ?? untold.at(-1))?.amount,
  }
}
