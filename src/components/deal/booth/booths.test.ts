import { expect, test } from 'vitest'
import { stripMovement } from './booths'

test.each([
  [400, 1, null],
  [400, 2, { overflow: 110, duration: 1500 }],
  [400, 3, { overflow: 530, duration: 2650 }],
  [240, 2, null],
  [240, 3, { overflow: 50, duration: 1500 }],
  [240, 5, { overflow: 570, duration: 2850 }],
])('a strip of %i rpx × %i moves by %o', (width, count, movement) => {
  expect(stripMovement(width, count)).toEqual(movement)
})
