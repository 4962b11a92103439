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

/** What isn't booked by then never will be, and must not bar its order for good. */
const BARS_FOR = 30 * 60_000

/** Taken money settles every launch. What came to nothing undoes its own one only: an earlier one may still be paid. */
export function launchesAfter({ untold = [], taken }: Launches, launch: Launch, news: 'opening' | Outcome): Launches {
  if (news === 'paid' || news === 'taken') return { taken: launch }
  const others = untold.filter(({ at }) => at !== launch.at)
  return { taken, untold: news === 'missing' || news === 'cancelled' ? others : [...others, launch] }
}

/** How an order's money stands for who opens its page at this moment. */
export function moneyOf({ untold = [], taken }: Launches, now: number) {
  const isCharged = taken !== undefined
  const isTaken = isCharged && now - taken.at < BARS_FOR
  return {
    /** Also long ago: of an order that has closed it is owed back. */
    isCharged,
    /** It waits to be booked: the order can neither be paid nor cancelled. */
    isTaken,
    /** Perhaps it was paid. Who pays again or cancels is asked. */
    isUntold: !isTaken && (isCharged || untold.length > 0),
    amount: (taken ?? untold.at(-1))?.amount,
  }
}
