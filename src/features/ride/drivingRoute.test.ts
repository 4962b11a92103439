import { expect, test, vi } from 'vitest'
import { type MapPath, mapDriver } from '@/common/api/map'
import { getDrivingRoute, pointAt, roadOf } from './drivingRoute'

vi.mock('@/common/api/map')

test.each([
  ['3249', '721', '3.2', 13],
  ['30', '59', '0.0', 1],
  ['1150', '61', '1.2', 2],
  ['0', '0', '0.0', 0],
  [undefined, undefined, '', 0],
])('%s m and %s s read "%s" km and %d minutes', (metres, seconds, distance, duration) => {
  const road = roadOf({ distance: metres, duration: seconds } as MapPath)
  expect(road).toEqual({ distance, duration, distanceNum: metres, durationNum: seconds, polyline: [] })
})

test('the steps make one line, and what is no point is left out', () => {
  const steps = [{ polyline: '113.1,22.1;113.2,22.2' }, { polyline: '' }, { polyline: '113.2,22.2;113.3,22.3;' }]
  expect(roadOf({ distance: '1', duration: '1', steps }).polyline).toEqual([
    pointAt(22.1, 113.1),
    pointAt(22.2, 113.2),
    pointAt(22.2, 113.2),
    pointAt(22.3, 113.3),
  ])
})

test('a refusal and an answer without a path give no road', async () => {
  vi.mocked(mapDriver)
    .mockRejectedValueOnce({ info: 'DAILY_QUERY_OVER_LIMIT' })
    .mockResolvedValueOnce({ info: 'OK', route: { paths: [] } })
  const ask = () => getDrivingRoute(pointAt('22.1', '113.5'), pointAt(22.2, 113.6))
  expect([await ask(), await ask()]).toEqual([null, null])
  expect(mapDriver).toHaveBeenLastCalledWith('113.5,22.1', '113.6,22.2')
})
