import { expect, it } from 'vitest'
import type { ExpressOrder, ExpressStation } from '@/common/api/coach'
import { stationsOf, tripOf } from './trip'

const OUT = { upStationCode: 'MA01', downStationCode: 'HK01' }
const BACK = { upStationCode: 'HK01', downStationCode: 'MA02' }
const order = (orderType: number, status: number | string, expressInfoList: unknown) =>
  ({ orderType, status, expressInfoList }) as ExpressOrder

it.each([
  [4, 0, [OUT], ['summary']],
  [4, '10', [OUT, BACK], ['tickets']],
  [4, 99, [OUT], ['none']],
  [5, 11, [OUT, BACK], ['none', 'tickets']],
  [5, 40, [OUT, BACK], ['summary', 'summary']],
  [5, 10, [OUT, null], ['tickets']],
  [5, 10, null, ['tickets']],
])('type %i in state %s with the legs %j lists its passengers as %j', (type, status, legs, lines) => {
  expect(tripOf(order(type, status, legs)).legs.map(({ passengers }) => passengers)).toEqual(lines)
})

it.each([
  [0, ['hasAdvice', 'hasFacts']],
  [10, ['hasAdvice', 'wasPaid']],
  [11, ['hasAdvice', 'wasPaid']],
  [20, ['hasFacts']],
  [30, ['hasAdvice', 'hasFacts', 'wasPaid']],
  [40, ['hasAdvice', 'hasFacts', 'wasPaid', 'wasRefunded']],
])('state %i: %j', (status, shown) => {
  const flags = Object.entries(tripOf(order(4, status, [OUT]))).filter(([, value]) => value === true)
  expect(flags.map(([name]) => name)).toEqual(shown)
})

it('shows each station of the legs once, in the order of the list', () => {
  const all = ['MA02', 'HK02', 'MA01', 'HK01'].map((stationCode) => ({ stationCode }) as ExpressStation)
  expect(stationsOf(order(5, 10, [OUT, BACK]), all)).toEqual([all[0], all[2], all[3]])
  expect(stationsOf(order(5, 10, null), all)).toEqual([])
  expect(stationsOf(order(4, 10, [OUT]))).toEqual([])
})
