import { describe, expect, test } from 'vitest'
import type { LiveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { clockText } from '@/common/time/countdown'
import { sampleOrder } from '../../../tests/sample-ride'
import { contactOf } from './contact'
import { momentOfDigits, otherTripOf, statusInterval } from './dispatch'
import { isTimeOver, readLink } from './link'
import { choicesOf, noCarDue } from './noCar'
import { requestAgain } from './resubmission'
import { canCancel, panelOf, shownOrder } from './states'

const times = { searchDuration: '60', firstNotifyTime: 120, lastNotifyTime: 180 }
const MODES = {
  onceCall: { ...times, isOpenOnceCall: '1', enableFinalFixedSearch: 1 },
  finalSearch: { ...times, isOpenOnceCall: 0, enableFinalFixedSearch: '0' },
  plain: { ...times, isOpenOnceCall: 0, enableFinalFixedSearch: 0 },
}

describe('the no-car popup', () => {
  const raisedBy = (config: object, more = {}) =>
    Array.from({ length: 300 }, (_, before) => [before + 1, noCarDue(config, { before, seconds: before + 1, ...more })])
      .filter(([, type]) => type)
      .map((pair) => pair.join(':'))
      .join(' ')

  test.each([
    [MODES.onceCall, {}, '60:1 120:2 180:3'],
    [MODES.onceCall, { isAlsoCalled: true }, '60:1 180:3'],
    [{ ...MODES.onceCall, searchDuration: 120 }, {}, '120:1 180:3'],
    [MODES.finalSearch, {}, '120:1 180:3'],
    [MODES.plain, {}, '120:3'],
    [{ lastNotifyTime: '' }, { cameBack: true }, ''],
  ])('rises with %j and %j at %s', (config, more, raised) => expect(raisedBy(config, more)).toBe(raised))

  test.each([
    ['onceCall', { before: 59, seconds: 61 }, 1],
    ['onceCall', { before: 0, seconds: 200 }, 0],
    ['onceCall', { before: 100, seconds: 170, cameBack: true }, 0],
    ['onceCall', { before: 100, seconds: 200, cameBack: true }, 3],
    ['plain', { before: 100, seconds: 119, cameBack: true }, 0],
    ['plain', { before: 100, seconds: 150, cameBack: true }, 3],
    ['plain', { before: 100, seconds: 150 }, 0],
  ] as const)('in mode %s answers the jump %j with %i', (mode, tick, type) =>
    expect(noCarDue(MODES[mode], tick)).toBe(type),
  )

  test.each([
    ['onceCall', 2, true, 'expandSearch,alsoCall'],
    ['onceCall', 3, true, 'waitAgain'],
    ['finalSearch', 1, true, 'expandSearch,callInstead'],
    ['finalSearch', 3, true, 'waitAgain'],
    ['plain', 3, true, 'waitAgain,callInstead'],
    ['plain', 3, false, 'waitAgain'],
  ] as const)('offers in mode %s at %i (ordinary taxis: %s) %s', (mode, type, isKestoTaxi, choices) =>
    expect(choicesOf(MODES[mode], type, isKestoTaxi).join()).toBe(choices),
  )
})

test('clocks count minutes beyond the hour', () => {
  expect([0, 61 * 60, 4503].map(clockText)).toEqual(['00:00', '61:00', '75:03'])
  expect(momentOfDigits(20260305090107)).toBe(new Date(2026, 2, 5, 9, 1, 7).getTime())
  expect(['', null, '2026'].map(momentOfDigits)).toEqual([undefined, undefined, undefined])
})

test.each([
  [{ status: 125 }, 'finding'],
  [{ status: 125, orderType: 3 }, 'appointmentSuccess'],
  [{ status: 100, orderType: 9 }, undefined],
  [{ status: 160 }, 'orderCancel'],
  [{ status: 160, orderType: 2 }, 'appointmentSuccess'],
  [{ status: 106, liveryInfo: { driverId: 7 } }, 'orderCancel'],
  [{ status: 155, liveryInfo: { driverId: 7 } }, 'orderReceivedCancel'],
  [{ status: '155', liveryInfo: null }, 'orderCancel'],
  [{ status: 137 }, undefined],
])('the order %j has the panel %s', (changes, panel) =>
  expect(panelOf(shownOrder(sampleOrder(changes as Partial<LiveryOrder>), false))).toBe(panel),
)

test.each([
  ['list', { orderType: 1 }, [100, 105, 110, 115, 125, 130, 135]],
  ['list', { orderType: 2 }, [100, 105, 110, 115, 125, 130, 135]],
  ['list', { orderType: 3 }, [100, 105, 110, 115, 125, 130, 135]],
  ['ridePage', { orderType: 1 }, [100, 105, 110, 115, 125, 130, 135]],
  ['ridePage', { orderType: 2 }, [115, 125, 130, 135]],
  ['ridePage', { orderType: 3 }, [115, 125, 130, 135]],
  ['ridePage', { orderType: 1, isShare: true }, []],
] as const)('from the %s the ride %j can be cancelled in %j', (from, ride, states) =>
  expect(Object.values(ORDER_STATUS).filter((status) => canCancel({ ...ride, status }, from))).toEqual(states),
)

describe('a link', () => {
  test.each([
    '',
    '{"liveryId":',
    'null',
    '[1]',
    '{"liveryId":{}}',
    '{"liveryId":".."}',
    '{"liveryId":1,"useTime":{"toString":1}}',
  ])('with the record %s names no order', (info) => expect(readLink({ info })).toEqual({}))

  test('is decoded once more when it says so', () =>
    expect(readLink({ info: encodeURIComponent('{"liveryId":7}'), dataType: 'change' })).toEqual({ liveryId: 7 }))

  test('runs out a day after its ride', () => {
    const useTime = '2026-03-05 09:00:00'
    const dayAfter = new Date(2026, 2, 6, 9).getTime()
    expect([dayAfter - 1, dayAfter].map((now) => isTimeOver(useTime, now))).toEqual([false, true])
  })
})

describe('ordering a ride anew', () => {
  const order = sampleOrder()
  const places = { lat: 22.194671, lon: 113.54601, toLat: 22.17668, toLon: 113.54202, adCode: '820000' }
  const names = { address: order.address, toAddress: order.toAddress, isOpenGetOffAddress: 1 }
  const sent = { orderType: 1, ...names, ...places, infoParam: order.liveryInfo }

  test("lays the order's places and rider over the request by which it was sent", () =>
    expect(requestAgain(order, { ...sent, estimatedDistance: 2800 })).toMatchObject({
      lat: order.lat,
      adCode: '820000',
      estimatedDistance: 2800,
      infoParam: order.liveryInfo,
    }))

  test('keeps of that request what the record leaves empty', () => {
    const liveryInfo = { ...order.liveryInfo, passengerPhone: '' }
    expect(requestAgain({ ...order, toLat: '', liveryInfo }, sent)).toMatchObject({
      toLat: places.toLat,
      infoParam: { passengerPhone: '66881234' },
    })
  })
})

test.each([
  [135, { goToPassengerTime: '3', goToDestTime: 10 }, 3000],
  [140, { goToPassengerTime: '3', goToDestTime: 10 }, 10_000],
  [145, { goToPassengerTime: '3', goToDestTime: 10 }, 5000],
  [130, { goToPassengerTime: '0' }, 5000],
])('in state %i with %j the car is asked for every %i ms', (status, config, interval) =>
  expect(statusInterval(status, config)).toBe(interval),
)

test.each([
  ['1', { isPreOrder: 0 }, {}, 'chat cancel customer share'],
  ['0', { isPreOrder: 0 }, {}, 'call cancel customer share'],
  ['1', { isPreOrder: '1', preOrderIsOver: '0' }, {}, 'cancel customer share'],
  ['0', { isPreOrder: 1, preOrderIsOver: 0 }, {}, 'cancel customer share'],
  ['1', { isPreOrder: 1, preOrderIsOver: 1 }, {}, 'chat cancel customer share'],
  ['1', {}, {}, 'call cancel customer share'],
  ['1', { isPreOrder: 0 }, { status: 140 }, 'chat customer share'],
  ['1', { isPreOrder: 0 }, { isShare: true }, 'call'],
])('with the chat at %s, the dispatch saying %j and %j a panel offers %s', (chat, said, more, offered) => {
  const otherTrip = otherTripOf({ newStatus: 7, ...said })
  const { hasChat, actions } = contactOf({
    appConfig: { openExchangeSwitch: chat },
    info: { status: 135, orderType: 1, isShare: false, ...more },
    otherTrip,
  })
  expect([...(hasChat ? ['chat'] : []), ...actions.map((action) => action.split('_')[0])].join(' ')).toBe(offered)
})
