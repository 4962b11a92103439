import { expect, test } from 'vitest'
import { fitting, pixelsPerMetre, project, unproject } from './mercator'

const pier = { latitude: 22.185658, longitude: 113.558631 }
const square = { latitude: 22.19057, longitude: 113.54481 }
const phone = { width: 390, height: 844 }

test('a point and its place on the map belong together', () => {
  expect(project({ latitude: 0, longitude: 0 }, 1)).toEqual({ x: 256, y: 256 })
  const back = unproject(project(pier, 17), 17)
  expect(back.latitude).toBeCloseTo(pier.latitude, 9)
  expect(back.longitude).toBeCloseTo(pier.longitude, 9)
  // 1110 m to the north, at the rate that the scale promises.
  const north = project({ ...pier, latitude: pier.latitude + 0.01 }, 17)
  expect(project(pier, 17).y - north.y).toBeCloseTo(1113.2 * pixelsPerMetre(pier.latitude, 17), -1)
})

test.each([
  ['on a phone', phone, { top: 160, right: 80, bottom: 160, left: 80 }],
  ['with a panel at the foot', phone, { top: 40, right: 40, bottom: 500, left: 40 }],
])('fitting %s leaves the edges free and wastes no room', (_, size, padding) => {
  const { middle, scale } = fitting([pier, square], size, padding, 19)
  const centre = project(middle, scale)
  const [right, left] = [pier, square].map((point) => project(point, scale).x - centre.x + size.width / 2) as [
    number,
    number,
  ]
  const [bottom, top] = [pier, square].map((point) => project(point, scale).y - centre.y + size.height / 2) as [
    number,
    number,
  ]
  expect(left).toBeGreaterThan(padding.left - 0.01)
  expect(right).toBeLessThan(size.width - padding.right + 0.01)
  expect(top).toBeGreaterThan(padding.top - 0.01)
  expect(bottom).toBeLessThan(size.height - padding.bottom + 0.01)
  expect(Math.min(left - padding.left, top - padding.top)).toBeLessThan(0.01)
})

test('one point is shown at the closest scale, and edges wider than the map do no harm', () => {
  const edges = { top: 0, right: 0, bottom: 0, left: 0 }
  expect(fitting([pier, pier], phone, edges, 17).scale).toBe(17)
  const { scale } = fitting([pier, square], { width: 390, height: 200 }, { ...edges, top: 160, bottom: 160 }, 17)
  expect(scale).toBeGreaterThan(10)
  expect(scale).toBeLessThan(17)
})
