import type { CancelFeeRule } from '@/common/api/bus'

const HOUR = 3_600_000

/** Earlier than so many hours before the pick-up, cancelling is free. */
export const maxTimeEOf = (rules: CancelFeeRule[]) => Math.max(0, ...rules.map(({ timeE }) => Number(timeE)))

/** The row of the fee table that holds when so many milliseconds are left until the pick-up. */
export function ruleFor(rules: CancelFeeRule[], timeLeft: number): CancelFeeRule | undefined {
  const hours = timeLeft / HOUR
  return rules.find(({ timeS, timeE }) => Number(timeS) <= hours && hours < Number(timeE))
}
