import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import type { LiveryOrder } from '@/common/api/taxi'
import { KIND } from '@/features/ride/kinds'
import { loadTexts, setLocale } from '@/locale'
import { type Difference, describeTaxi, differencesOf } from './earlierTaxi'

const PLACES = { address: '議事亭前地', lat: 22.19057, lon: 113.54481, toLat: 22.17668, toLon: 113.54202 }
const WISH = {
  ...PLACES,
  toAddress: '澳門旅遊塔',
  isOpenGetOffAddress: 1,
  adCode: '820004',
  orderType: KIND.now,
  infoParam: {
    isGroupOrder: 0,
    groupId: 2,
    carKindId: 11,
    peopleNum: 5,
    isCallOther: 0,
    passengerAreaCode: '00853',
    passengerPhone: '66881234',
    passengerName: '',
  },
}
type Change = Partial<Omit<LiveryOrder, 'liveryInfo'>> & {
  info?: Partial<Record<keyof LiveryOrder['liveryInfo'], unknown>>
}
/** An order as a back end sends it, with numbers as text. */
const found = ({ info, ...change }: Change) =>
  ({ ...WISH, orderType: '1', lat: '22.190570', ...change, liveryInfo: { ...WISH.infoParam, ...info } }) as LiveryOrder

beforeAll(async () => {
  await setLocale('zh-Hant')
  await loadTexts('/pagesTravel/pages/travel/linePlan')
})
beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-06-15T09:00:00+08:00') }))

const WAY = '議事亭前地 → 澳門旅遊塔'
test.each<[string, Change, Difference[], string]>([
  ['itself', { info: { isGroupOrder: '0', groupId: undefined } }, [], `立即用車, ${WAY}`],
  ['from a few metres away', { lat: 22.1906 }, ['way'], `立即用車, ${WAY}`],
  ['booked for tomorrow', { orderType: 2, useTime: '2026-06-16 12:05:00' }, ['way'], `明天 12:05, ${WAY}`],
  ['booked for later', { orderType: 2, useTime: '2026-06-19 12:05:00' }, ['way'], `06月19日 12:05, ${WAY}`],
  ['without a drop-off', { isOpenGetOffAddress: '0', toLat: '22.18' }, ['way'], '立即用車, 議事亭前地'],
  ['on the company’s account', { info: { isGroupOrder: 1 } }, ['account'], `立即用車, ${WAY}\n月結`],
  [
    'of another kind and colour',
    { info: { carKindId: 12, groupId: 0 } },
    ['kind', 'colours'],
    `立即用車, ${WAY}\n大型車, 紅的/藍的`,
  ],
  [
    'for somebody else',
    { info: { passengerPhone: '66123456', passengerName: 'Ana' } },
    ['rider'],
    `立即用車, ${WAY}\nAna 661***56`,
  ],
])('a taxi that is %s', (_, change, differences, text) => {
  const order = found(change)
  expect(differencesOf(order, WISH)).toEqual(differences)
  expect(describeTaxi(order, differences)).toBe(text)
})
