import { expect, it } from 'vitest'
import { heightAtRest, heightWhileDragged } from './sheet'

it.each([
  [352, 30, 382, 352],
  [352, 31, 383, 602],
  [352, 400, 602, 602],
  [352, -80, 352, 352],
  [602, -30, 572, 602],
  [602, -31, 571, 352],
  [602, 0, 602, 602],
])('from %i px pulled by %i it follows to %i and rests at %i', (start, pulled, dragged, rest) => {
  expect(heightWhileDragged(start, pulled)).toBe(dragged)
  expect(heightAtRest(start, pulled)).toBe(rest)
})
