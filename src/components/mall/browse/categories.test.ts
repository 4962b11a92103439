/*
 * Checks the tabs, pills and filters made from a small tree, and the estimate of whether the tabs
 * fill the window.
 */
import { expect, it } from 'vitest'
import type { GoodsType } from '@/common/api/deals'
import { type Category, branchOf, categoriesOf, fillsWindow } from './categories'

const node = (id: number, parentPath?: string | null, children?: GoodsType[] | null) =>
  ({ id, parentPath, typeNameZhHant: `類${id}`, children }) as GoodsType
const told = ({ name, typeId }: Category) => `${name} ${typeId}`

/**
 * Node 90 lies on a third level and must not appear. Node 13 has a path without the leading 0, and
 * 14 has no path, so its tab filters nothing.
 */
const categories = categoriesOf(
  [node(12, '0,1,3', [node(34, '0,1,3,12', [node(90, '0,1,3,12,34')])]), node(13, '1,3', null), node(14, null, [])],
  'ALL',
)

it('gives each tab and pill its filter, two levels deep', () => {
  expect(categories.map(told)).toEqual(['ALL ', '類12 1-3-12', '類13 1-3-13', '類14 '])
  expect(categories.map(({ children }) => children.map(told))).toEqual([[], ['ALL 1-3-12', '類34 1-3-12-34'], [], []])
})

// The id of a pill alone, as in "34", matches no tab, so the entry for all goods comes back.
it.each([
  ['12', '1-3-12', 2],
  ['12-34', '1-3-12-34', 0],
  ['14', '1-3-14', 0],
  ['34', '', 0],
  ['1', '', 0],
  ['-34', '', 0],
])('the branch %j asks for %j and keeps %i pills', (branch, typeId, pills) => {
  const entry = branchOf(categories, branch)
  expect([entry.typeId, entry.children.length]).toEqual([typeId, pills])
})

// Two wide characters count as 4, so five such names take 56 + 5 × (15 × 4 / 2 + 32) = 366 px. The
// exact width still needs the panel.
it.each([
  ['手信', 5, 366, true],
  ['手信', 5, 367, false],
  ['ab', 5, 366, false],
  ['ab', 5, 306, true],
])('%s, %i times, in %i px needs the panel: %s', (name, count, width, isNeeded) =>
  expect(fillsWindow(Array(count).fill({ name }), width)).toBe(isNeeded),
)
