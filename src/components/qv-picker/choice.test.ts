/*
 * Checks on which row each wheel of the picker stands, and how many wheels linked columns give.
 */
import { expect, test } from 'vitest'
import { wheelsOf } from './choice'

const open = { disabled: false }
const full = { disabled: true }

test.each([
  ['a place beyond the column', [open, open], 5, 1],
  ['a place that was not found', [open, open], -1, 0],
  ['a closed row', [open, full, open], 1, 2],
  ['closed rows at the end', [open, full, full], 1, 0],
  ['no rows', [], 3, 0],
])('a wheel stands on a row that can be chosen: %s', (_, rows, wish, index) => {
  expect(wheelsOf([rows], () => wish)[0]!.index).toBe(index)
})

test('linked columns reach as deep as the chosen rows do, and begin anew below a row that has gone', () => {
  type Place = { parts?: Place[] | null }
  const places: Place[] = [{ parts: [{ parts: [] }, { parts: [{}, {}] }] }, { parts: null }]
  const indexes = (wishes: number[]) =>
    wheelsOf([places], (_, column) => wishes[column], 'parts').map(({ index }) => index)
  // The first part of place 0 has an empty list below it, so the wheels end after two; place 1 has
  // null, so they end after one.
  expect([indexes([0, 1, 1]), indexes([0, 0, 1]), indexes([1, 1, 1])]).toEqual([[0, 1, 1], [0, 0], [1]])
  // The -1 is handed down, so the second wheel ignores its wish of 1 and stands at 0.
  expect(indexes([-1, 1, 1])).toEqual([0, 0])
})
