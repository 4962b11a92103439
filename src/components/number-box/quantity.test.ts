/*
 * Checks which quantity a typed text means, and when a text may be left as it is because typing
 * can go on.
 */
import { expect, test } from 'vitest'
import { isUnfinished, quantityOf } from './quantity'

// With a `min` of 3 and a `max` of 0 the upper limit wins, so 5 becomes 0.
test.each([
  ['3', { min: 1, max: 10 }, 3],
  ['150', { min: 0, max: 99 }, 99],
  ['0', { min: 1, max: 99 }, 1],
  ['1a2', { min: 1, max: 99 }, 12],
  ['１２', { min: 1, max: 99 }, 12],
  ['', { min: 2, max: 9 }, 2],
  ['', { min: 2, max: 9, abnormalInput: 4 }, 4],
  ['x', { min: 2, max: 9, abnormalInput: 0 }, 2],
  ['5', { min: 3, max: 0 }, 0],
])('"%s" within %o is %i', (text, limits, quantity) => expect(quantityOf(text, limits)).toBe(quantity))

// A text without digits is NaN, which is not less than 1, so "x" is not taken for a beginning.
test.each([
  ['0', 1, true],
  ['05', 1, false],
  ['1', 10, true],
  ['', 0, true],
  ['0', 0, false],
  ['x', 1, false],
])('"%s" from %i up may go on: %s', (text, min, isGoingOn) => {
  expect(isUnfinished(text, { min, max: 99 })).toBe(isGoingOn)
})
