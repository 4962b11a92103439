import type { CancelFeeRule } from '@/common/api/bus'

const HOUR = 3_600_000

/** The hours before the pick-up until which a cancellation is free. */
export const maxTimeEOf = (rules: CancelFeeRule[]) => Math.max(0, ...rules.map(({ timeE }) => Number(timeE)))

/** The row of the fee table for a cancellation so many milliseconds before the pick-up. */
export function ruleFor(rules: CancelFeeRule[], timeLeft: number): CancelFeeRule | undefined {
  const hours = timeLeft / HOUR
  return rules.find(({ timeS, timeE }) => Number(timeS) <= hours && hours < Number(timeE))
}
