import { expect, test } from 'vitest'
import { sampleOrder } from '../../../../../tests/sample-ride'
import { edgesOf, sceneOf } from './scene'

const car = { latitude: 22.19, longitude: 113.55 }

test.each([
  [{ status: 100 }, {}, 'pickup'],
  [{ status: 135 }, {}, 'pickup'],
  [{ status: 135 }, { car }, 'pickup car'],
  [{ status: 135 }, { car, hasArrived: true }, 'pickup dropOff car'],
  [{ status: 140 }, { car }, 'pickup dropOff car'],
  [{ status: 137 }, { car }, 'pickup car'],
  [{ status: 145 }, { car }, 'pickup dropOff'],
  [{ status: 150, isOpenGetOffAddress: '0' }, {}, 'pickup'],
  [{ status: 155 }, { car }, 'pickup'],
])('the map of %j with %j shows %s', (order, news, markers) => {
  const scene = sceneOf(sampleOrder(order), news)
  expect((['pickup', 'dropOff', 'car'] as const).filter((name) => scene[name]).join(' ')).toBe(markers)
})

test.each([
  [135, 22.19, 'car'],
  [135, 22.19467, 'pickup'],
  [135, 22.2, undefined],
  [140, 22.19, undefined],
  [140, 22.177, 'dropOff'],
])('in state %i with the car at latitude %f the callout that hangs is that of %s', (status, latitude, hanging) =>
  expect(sceneOf(sampleOrder({ status }), { car: { latitude, longitude: 113.544 } }).hanging).toBe(hanging),
)

test.each([
  ['car', 400, 110, 110],
  ['car', 240, 50, 110],
  [undefined, 240, 110, 50],
  ['car', 120, 26, 26],
] as const)(
  'with the callout of %s hanging, a map of %i px keeps %i above and %i below',
  (hanging, height, top, bottom) => expect(edgesOf({ hanging }, height)).toEqual({ top, bottom }),
)
