/*
 * Checks the number of taxis, that equal arguments give equal results, that taxis keep to the
 * streets, and their speed.
 */
import { expect, test } from 'vitest'
import { type LngLat, lengthOfRoute, nearestRoad } from '../city/streets'
import { taxisAround } from './taxis'

const NOON = Date.UTC(2026, 4, 1, 4)

test.each<[string, LngLat]>([
  ['in town', [113.558631, 22.185658]],
  ['on the border', [113.55449, 22.21104]],
  ['at the beach', [113.57634, 22.11574]],
  ['at sea', [113.6, 22.15]],
])('five to nine taxis drive along the streets around a point %s', (_, point) => {
  const taxis = taxisAround(point, NOON)
  expect(taxis.length).toBeGreaterThanOrEqual(5)
  expect(taxis.length).toBeLessThanOrEqual(9)
  expect(taxisAround(point, NOON)).toEqual(taxis)
  for (const taxi of taxis) expect(nearestRoad(taxi.point).distance).toBeLessThan(0.5)
  const later = taxisAround(point, NOON + 1000)
  // Only taxis found at both times are compared, as one may leave the nearest few within the
  // second.
  const met = taxis.flatMap((taxi) =>
    later.filter((other) => other.id === taxi.id).map((other) => lengthOfRoute([taxi.point, other.point])),
  )
  expect(met.length).toBeGreaterThan(3)
  for (const driven of met) expect(driven).toBeLessThan(7.1)
  // A corner shortens the straight line between two positions, so just the longest must come near
  // 7 m.
  expect(Math.max(...met)).toBeGreaterThan(6)
})
