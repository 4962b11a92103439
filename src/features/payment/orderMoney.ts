import type { Value } from '@/common/api/call'
import type { Outcome } from './waysToPay'

/** An opening of a bank or wallet, with its time and the amount that was to be paid. */
export type Opening = { at: number; amount?: Value }
/** All that is known of the banks that were opened for an order. */
export type Openings = {
  /** The openings without a known result, the newest last. */
  untold?: Opening[]
  /** The opening for which a wallet or a bank's app has reported that it took the money. */
  taken?: Opening
}

/**
 * Milliseconds that the app waits for a payment. If it isn't booked by then it never will be, and the order must become
 * payable again.
 */
export const AWAITED_FOR = 30 * 60_000

/**
 * The openings for an order after some news. Taken money settles all of them. An opening that came to nothing removes only
 * itself, since an earlier one may still be paid.
 */
export function openingsAfter({ untold = [], taken }: Openings, opening: Opening, news: 'opening' | Outcome): Openings {
  if (news === 'paid' || news === 'taken') return { taken: opening }
  if (news === 'opening') return { taken, untold: [...untold, opening] }
  // This report brings nothing new, and may come after the passenger has said that nothing was paid.
  if (news === 'opened') return { taken, untold }
  return { taken, untold: untold.filter(({ at }) => at !== opening.at) }
}

/** The passenger says that nothing was paid. This removes all openings without a known result. */
export const openingsUnpaid = ({ taken }: Openings): Openings => ({ taken, untold: [] })

/** The state of an order's money for a page that opens at this moment. */
export function moneyOf({ untold = [], taken }: Openings, now: number) {
  const isAwaited = ({ at }: Opening) => now - at < AWAITED_FOR
  const isCharged = taken !== undefined
  const isTaken = isCharged && isAwaited(taken)
  return {
    /** The money was taken, perhaps long ago. If the order has closed, the money is owed back. */
    isCharged,
    /** The money was taken but isn't booked yet, so the order can neither be paid nor cancelled. */
    isTaken,
    /** The order may have been paid, so the passenger is asked before paying again or cancelling. */
    isUntold: !isTaken && (isCharged || untold.some(isAwaited)),
    /** A bank was opened, perhaps long ago, and it isn't known that it took nothing. */
    mayHavePaid: isCharged || untold.length > 0,
    amount: (taken ?? untold.at(-1))?.amount,
  }
}
