import { expect, it, vi } from 'vitest'
import { getCenterWithAntiMeridian, scaleMapToPoints } from './locatTrans'

const phone = { width: 375, height: 600 }
const points = (...pairs: [number, number][]) => pairs.map(([latitude, longitude]) => ({ latitude, longitude }))

it.each([
  ['around the centre', [22.2, 113.55], points([22.19, 113.54], [22.21, 113.56]), 14.650034],
  ['on one parallel', [22.2, 113.55], points([22.2, 113.5], [22.2, 113.6]), 12.328106],
  ['none but the centre', [22.2, 113.55], [], 20],
  ['all over the world', [0, 0], points([60, 170], [-60, -170]), 5],
  [
    'with unreadable ones',
    [22.2, 113.55],
    [null, { latitude: 'x', longitude: 9 }, ...points([22.19, 113.54], [22.21, 113.56])],
    14.650034,
  ],
] as const)('fits points %s', (_case, centralPoint, otherPoint, zoom) =>
  expect(scaleMapToPoints({ centralPoint, otherPoint }, phone)).toBe(zoom),
)

it('takes a middle scale and says why when something is missing', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(scaleMapToPoints({ centralPoint: [22.2, 113.55] }, phone)).toBe(12)
  expect(scaleMapToPoints({ centralPoint: [22.2, 113.55], otherPoint: [] }, { width: 375, height: 0 })).toBe(12)
  expect(log.mock.calls.flat()).toEqual(['参数错误：需要提供 centralPoint 和 otherPoint', '需要提供地图容器尺寸'])
})

it.each([
  [points([0, 179], [0, -179]), 0, 180],
  [points([10, 170], [10, -170]), 10.15, 180],
  [points([22.2, 113.55]), 22.2, 113.55],
])('finds the middle of %o', (list, latitude, longitude) => {
  const centre = getCenterWithAntiMeridian(list)
  expect(centre.latitude).toBeCloseTo(latitude, 1)
  expect(Math.abs(centre.longitude)).toBeCloseTo(longitude, 6)
})
