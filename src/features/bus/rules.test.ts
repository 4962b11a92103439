import { expect, it } from 'vitest'
import { maxTimeEOf, ruleFor } from './cancelFees'

const RULES = [
  { timeS: 0, timeE: 12, cost: 50 },
  { timeS: 24, timeE: 48, cost: 10 },
  { timeS: 12, timeE: 24, cost: 30 },
]

it.each([
  [0, 50],
  [11.99, 50],
  [12, 30],
  [12.5, 30],
  [24, 10],
  [47.99, 10],
  [48, undefined],
  [-0.1, undefined],
  [NaN, undefined],
])('a cancellation %d hours before the pick-up costs %s per cent', (hours, cost) => {
  expect(ruleFor(RULES, hours * 3_600_000)?.cost).toBe(cost)
})

it('is free from the largest hour on, in whatever order the rules come', () => {
  expect([maxTimeEOf(RULES), maxTimeEOf([])]).toEqual([48, 0])
})
