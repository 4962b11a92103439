import { expect, test } from 'vitest'
import { isFlight, landingOf } from './flight'

const flight = { flightNo: 'NX619', flightArrtimeReadyDate: '2026-06-15 23:35:00', flightArrtimeReadyTime: '23:35' }

test.each<[object, string | false]>([
  [{}, '06月15日 星期一 23:35'],
  [{ flightArrtimeReadyTime: '08:00' }, '06月15日 星期一 23:35'],
  [{ flightArrtimeReadyTime: null }, '06月15日 星期一 23:35'],
  [{ flightArrtimeReadyDate: '2026-06-15' }, '06月15日 星期一 23:35'],
  [{ flightArrtimeReadyDate: null }, false],
  [{ flightArrtimeReadyDate: 'soon' }, false],
  [{ flightArrtimeReadyDate: {} }, false],
  [{ flightNo: null }, false],
])('a flight with %j is met at %s', (change, landing) => {
  const changed = { ...flight, ...change }
  expect(isFlight(changed) && landingOf(changed)).toBe(landing)
})
