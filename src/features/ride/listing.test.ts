import { expect, test } from 'vitest'
import { nextLook } from './listing'

test.each([
  ['was sent a moment ago', { age: 100, looked: 0 }, 2000],
  ['is nearly old enough', { age: 9500, looked: 8000 }, 500],
  ['has had its time', { age: 10_000, looked: 0 }, undefined],
  ['was sent before the clock was set back', { age: -3_600_000, looked: 4000 }, 2000],
  ['has been looked for long enough', { age: -3_600_000, looked: 10_000 }, undefined],
])('an order that %s and isn’t listed is looked for again, or never arrived', (_, times, pause) => {
  expect(nextLook(times)).toBe(pause)
})
