import { expect, test } from 'vitest'
import type { FlightParam } from '@/common/api/taxi'
import { carKindOf, carKindRow } from './carKinds'
import { type OrderChoices, buildOrder } from './order'
import { checkAreaCode, checkDistance, checkGroup, checkStopWindow, getDistance } from './orderChecks'

const user = { phoneAreaCode: '00853', phone: '66881234', name: '阿明' }
const choices: OrderChoices = {
  tabIndex: 0,
  pickup: {
    title: '大三巴',
    address: '高園街',
    adCode: '820000',
    scope: true,
    location: { lat: '22.19', lng: 113.54 },
    phone: { lat: 22.19, lng: 113.54, at: 0 },
  },
  dropOff: { toLat: 22.15, toLon: 113.57, toAddress: '機場', isOpenGetOffAddress: 1 },
  isGroupOrder: 0,
  groupId: 2,
  carKind: { carKindId: 11, peopleNum: 5 },
  kestoNoCarJumpFlag: 0,
  useTime: '2026-06-15 11:05:00',
}
const order = (changes: Partial<OrderChoices>) => buildOrder({ ...choices, ...changes }, user)

test('a call now without a road names no distance, time or flag', () => {
  expect(order({ road: null })).toStrictEqual({
    orderType: 1,
    lat: '22.19',
    lon: 113.54,
    address: '大三巴',
    adCode: '820000',
    ...choices.dropOff,
    infoParam: {
      isGroupOrder: 0,
      groupId: 2,
      carKindId: 11,
      peopleNum: 5,
      isCallOther: 0,
      passengerAreaCode: '00853',
      passengerPhone: '66881234',
      passengerName: '阿明',
    },
  })
})

const flight = { flightNo: 'NX117', arrTime: '2026-06-15 21:05:00', afterArrTime: 45 } as FlightParam

test.each<[string, Partial<OrderChoices>, object]>([
  [
    'a road',
    { road: { distanceNum: '3249', durationNum: '721' } },
    { estimatedDistance: '3249', estimatedTime: '721' },
  ],
  ['any flag', { kestoNoCarJumpFlag: 2 }, { kestoNoCarJumpFlag: 1 }],
  ['a booked time', { tabIndex: 1 }, { orderType: 2, useTime: '2026-06-15 11:05:00' }],
  ['a flight', { tabIndex: 2, fightParam: flight }, { orderType: 3, useTime: flight.arrTime, fightParam: flight }],
  [
    'a rider without a name',
    { rider: { passengerAreaCode: '0086', passengerPhone: '13800138000', passengerName: '' } },
    { infoParam: { isCallOther: 1, passengerAreaCode: '0086', passengerPhone: '13800138000', passengerName: '阿明' } },
  ],
])('an order carries %s', (_, changes, fields) => expect(order(changes)).toMatchObject(fields))

test.each([
  [0, undefined, { carKindId: 11, peopleNum: 5 }],
  [1, '11', { carKindId: 11, peopleNum: 6 }],
  [1, '12', { carKindId: 12, peopleNum: 7 }],
  [0, '14', { carKindId: 11, peopleNum: 5 }],
])('on tab %d the kind %s is %j', (tab, id, kind) => expect(carKindOf(carKindRow(tab, id))).toEqual(kind))

test.each([
  [22.1904, 44.5, true],
  [22.190449, 50, false],
  [22.19045, 50.1, false],
])('from latitude 22.19 to %d are %d m', (lat, metres, isRefused) => {
  expect(getDistance('22.19', '113.55', lat, 113.55)).toBe(metres)
  expect(checkDistance({ lat: 22.19, lng: 113.55 }, { lat, lng: 113.55 }) !== undefined).toBe(isRefused)
})

test.each([
  [1, 0, 0, 'noRich'],
  [1, 0, 1, 'enableGroupCall'],
  [1, 1, 0, undefined],
  [0, 0, 0, undefined],
])('account %d with contract %d and balance %d: %s', (order, enableGroupCall, isRich, reason) => {
  expect(checkGroup({ show: true, order, enableGroupCall, isRich })?.tell?.split('.').at(-1)).toBe(reason)
})

test.each([
  ['10:55:00', {}, undefined],
  ['11:00:00', {}, 'Typhoon'],
  ['12:00:00', {}, 'Typhoon'],
  ['12:05:00', {}, undefined],
  ['11:30:00', { bizWithdrawalFlag: 1 }, 'Typhoon'],
  ['11:30:00', { bizWithdrawalFlag: '0' }, undefined],
  ['11:30:00', { bizWithdrawalBeginTime: '' }, undefined],
])('a ride at %s under a stop with %j: %s', (time, changes, notice) => {
  const stop = {
    withdrawalBeginTime: '',
    withdrawalEndTime: '',
    promptType: '',
    promptContent: 'Typhoon',
    bizWithdrawalFlag: '1',
    bizWithdrawalBeginTime: '2020-06-15 11:00:00',
    bizWithdrawalEndTime: '2020-06-15 12:00:00',
    ...changes,
  }
  expect(checkStopWindow(`2020-06-15 ${time}`, stop)?.notice).toBe(notice)
})

test.each([
  ['0044', 1, { notice: '只限本地號碼' }],
  ['0044', '1', { notice: '只限本地號碼' }],
  ['0044', 0, undefined],
  ['00852', 1, undefined],
  [undefined, 1, undefined],
])('a caller of area %s while the bar on foreign numbers is %s', (areaCode, isInvalidOrvexa, refusal) => {
  expect(checkAreaCode(areaCode, { isInvalidOrvexa, orvexaMessageZhTw: '只限本地號碼' })).toEqual(refusal)
})
