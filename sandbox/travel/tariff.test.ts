/*
 * Checks the meter at the edges of its steps and fees, and one estimate.
 */
import { expect, test } from 'vitest'
import { type Trip, estimateOf, fareOf } from './tariff'

test.each<[string, Trip, number]>([
  ['the first distance', { metres: 1600 }, 21],
  ['a begun step', { metres: 1601 }, 23],
  ['full minutes of waiting', { metres: 1820, waitingSeconds: 179 }, 27],
  ['from the peninsula to Coloane', { metres: 1600, from: [113.545, 22.19], to: [113.56, 22.118] }, 26],
  ['and back', { metres: 1600, from: [113.56, 22.118], to: [113.545, 22.19] }, 21],
  ['boarding at the airport', { metres: 1600, from: [113.57954, 22.15462], to: [113.545, 22.19] }, 29],
])('the meter: %s', (_, trip, fare) => expect(fareOf(trip)).toBe(fare))

test('an estimate leaves room for a jam', () => {
  // Minimum: 1649 m beyond the first distance begin 8 steps, 21 + 16 = 37. Maximum: 3508.92 m
  // begin 9 steps, plus 4 minutes, 21 + 18 + 8 = 47.
  expect(estimateOf({ metres: 3249 })).toEqual({ minAmount: 37, maxAmount: 47 })
})
