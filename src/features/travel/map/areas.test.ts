import { expect, test } from 'vitest'
import { getAllPickupPointsInArea, getNearbyPickupPoints, pointInPolygon } from './areas'

const [WEST, EAST, SOUTH, NORTH] = [113.558, 113.56, 22.185, 22.187]
const corner = (longitude: number, latitude: number) => ({ longitude, latitude })
const square = [corner(WEST, SOUTH), corner(EAST, SOUTH), corner(EAST, NORTH), corner(WEST, NORTH)]
const diamond = [corner(0, -1), corner(1, 0), corner(0, 1), corner(-1, 0)]
const cornersAsText = [
  ['113.55', '22.17'],
  ['113.56', '22.18'],
  ['113.55', '22.19'],
  ['113.54', '22.18'],
].map(([longitude, latitude]) => ({ longitude, latitude }) as unknown as ReturnType<typeof corner>)

test.each([
  ['the middle', square, 113.559, 22.186, true],
  ['the west', square, 113.557, 22.186, false],
  ['the east', square, 113.561, 22.186, false],
  ['the west side', square, WEST, 22.186, true],
  ['the east side', square, EAST, 22.186, false],
  ['east of a corner, at its height', diamond, 2, 0, false],
  ['inside, at the height of two corners', diamond, 0.5, 0, true],
  ['east of the lowest corner', diamond, 0.5, -1, false],
  ['inside, with corners as text', cornersAsText, 113.55, 22.181, true],
  ['no corners', [], 0, 0, false],
  ['no list', null, 0, 0, false],
])('in a polygon: %s', (_case, corners, lng, lat, isInside) => {
  expect(pointInPolygon(lng, lat, corners)).toBe(isInside)
})

/** A metre in degrees of latitude, with the earth's radius that the code uses. */
const METRE = 180 / (Math.PI * 6_371_000)
const pointAt = (id: string, metresNorth: number) => ({
  id,
  gcjLongitude: 113.559,
  gcjLatitude: 22.186 + metresNorth * METRE,
  address: '',
  addressZhTw: '',
  addressEn: '',
})
const ids = (points: { id: unknown }[]) => points.map(({ id }) => id)

test('outside limit areas the three nearest points within 100 metres are shown', () => {
  const points = [pointAt('far', 100.1), pointAt('d', 99.9), pointAt('c', -60), pointAt('a', 5), pointAt('b', 40)]
  expect(ids(getNearbyPickupPoints(113.559, 22.186, points))).toEqual(['a', 'b', 'c'])
  expect(ids(getNearbyPickupPoints(113.559, 22.186, points.slice(0, 2)))).toEqual(['d'])
  expect(getNearbyPickupPoints(113.559, 22.186, [pointAt('a', 5)])[0]!.distance).toBeCloseTo(5, 3)
})

test('in a limit area every point inside its border is shown, and no other', () => {
  const points = [pointAt('north', 108), pointAt('outside', 120), pointAt('near', -10), pointAt('south', -90)]
  expect(ids(getAllPickupPointsInArea(113.559, 22.186, points, square))).toEqual(['near', 'south', 'north'])
})
