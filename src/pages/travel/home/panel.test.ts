import { expect, test } from 'vitest'
import { follow, heightsOf, settle } from './panel'

const heights = heightsOf({ width: 375, height: 812, top: 47 })

test('a phone of 375 × 812 has three heights', () => {
  expect(heights).toEqual({ min: 67, mid: 326, max: 698 })
})

test.each([
  [326, 100, 698],
  [326, -100, 67],
  [326, 60, 326],
  [326, -80, 326],
  [698, -150, 326],
  [698, -300, 67],
  [698, -80, 698],
  [67, 81, 326],
  [67, 400, 698],
  [698, 300, 698],
])('from %i a finger that moved %i px leaves the map %i px', (start, moved, end) => {
  expect(settle(start, moved, heights)).toBe(end)
})

test.each([
  [326, 30, 356],
  [326, 5000, 698],
  [326, -5000, 67],
])('from %i the panel follows a finger by %i px to %i', (start, moved, now) => {
  expect(follow(start, moved, heights)).toBe(now)
})
