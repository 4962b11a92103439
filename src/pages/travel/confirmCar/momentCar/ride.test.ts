import { beforeEach, expect, test, vi } from 'vitest'
import type { FlightInfo } from '@/common/api/taxi'
import { noSite } from '@/features/travel/records'
import { type Ride, checkRide, orderChoicesOf } from './ride'

beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-06-15T12:00:00+08:00') }))

const flight = { flightNo: 'NX619', flightArrtimeReadyDate: '2026-06-16 12:00:00' } as FlightInfo
const RIDE: Ride = {
  tabIndex: 0,
  addressDetails: { result: { ...noSite(), title: 'Square', location: { lat: 22.19, lng: 113.54 } } },
  pageFrom: 'MACAO',
  kestoNoCarJumpFlag: 1,
  colours: [2, 1],
  group: { show: true, order: 0, enableGroupCall: 0, isRich: 0 },
  carKind: { carKindId: 11, peopleNum: 5 },
  rider: null,
  useTime: '',
  flight: null,
  afterArrTime: 0,
}
const monthly = { ...RIDE.group, order: 1 }

test.each<[Partial<Ride>, string | undefined]>([
  [{}, undefined],
  [{ addressDetails: { result: noSite() } }, 'fromAddress'],
  [{ tabIndex: 1, colours: [], group: monthly }, 'noSelect'],
  [{ tabIndex: 1, group: monthly }, 'noRich'],
  [{ tabIndex: 1 }, 'selectAppointmentTime'],
  [{ tabIndex: 1, useTime: '2026-06-15 11:55:00' }, 'selectAppointmentTime'],
  [{ tabIndex: 1, useTime: '2026-06-16 18:05:00' }, undefined],
  [{ tabIndex: 2, afterArrTime: 30 }, 'enterFlightNumber'],
  [{ tabIndex: 2, flight }, 'selectFlightTime'],
  [{ tabIndex: 2, flight, afterArrTime: 30 }, undefined],
])('%j is refused with %s', (change, reason) => {
  const refusal = checkRide({ ...RIDE, ...change })
  expect(refusal?.tell?.split('.').at(-1)).toBe(reason)
})

test.each<[Partial<Ride>, object]>([
  [{ colours: [1, 2] }, { groupId: 0, kestoNoCarJumpFlag: 1 }],
  [{ colours: [2] }, { groupId: 2 }],
  [
    { colours: [1], group: monthly },
    { groupId: 1, isGroupOrder: 1 },
  ],
  [{ tabIndex: 2, flight }, { kestoNoCarJumpFlag: 0 }],
])('%j is ordered with %j', (change, choices) => {
  expect(orderChoicesOf({ ...RIDE, ...change })).toMatchObject(choices)
})
