/*
 * Checks routes, road names and car positions, mostly against the city's real outline, so changed
 * map data can shift the results.
 */
import { expect, test } from 'vitest'
import { type LngLat, drive, lengthOfRoute, nearestRoad, route } from './streets'

const pier: LngLat = [113.558631, 22.185658]
const square: LngLat = [113.54481, 22.19057]
const airport: LngLat = [113.57954, 22.157]

// The bounds are metres. The last target lies only about 40 metres from the pier.
test.each([
  ['across the town', square, 2000, 2600],
  ['over a bridge', airport, 5000, 8000],
  ['along one street', [113.5588, 22.18598] as LngLat, 5, 80],
])('a way %s follows the roads', (_, to, least, most) => {
  const way = route(pier, to)
  expect(way[0]).toEqual(nearestRoad(pier).point)
  expect(way.at(-1)).toEqual(nearestRoad(to).point)
  const length = lengthOfRoute(way)
  expect(length).toBeGreaterThan(least)
  expect(length).toBeLessThan(most)
  // Samples 200 places along the way; a shortcut that leaves the roads would show up as a stray.
  const strays = Array.from(
    { length: 200 },
    (_, index) => nearestRoad(drive(way, (index / 200) * length).point).distance,
  )
  expect(Math.max(...strays)).toBeLessThan(0.5)
  expect(lengthOfRoute(route(to, pier))).toBeCloseTo(length, 3)
})

test('the larger roads have names', () => {
  expect(nearestRoad([113.54718, 22.1884]).name?.hant).toBe('新馬路')
})

test('a car stands where it has driven to and looks ahead', () => {
  const corner: LngLat[] = [
    [113.55, 22.18],
    [113.55, 22.181],
    [113.551, 22.181],
  ]
  expect(drive(corner, 0)).toMatchObject({ point: [113.55, 22.18], direction: 0 })
  // The first leg is 110.75 metres, so 130 leaves 19.25 metres eastwards, about 0.00019 degrees.
  expect(drive(corner, 130)).toMatchObject({ direction: 90 })
  expect(drive(corner, 130).point[0]).toBeCloseTo(113.55019, 5)
  // Past the end, the car stays at the last point.
  expect(drive(corner, 9999).point[0]).toBeCloseTo(113.551, 9)
})
