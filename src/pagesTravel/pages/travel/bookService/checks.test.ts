import { beforeEach, expect, test, vi } from 'vitest'
import { noSite } from '@/features/travel/records'
import { type RideAhead, checkRideAhead } from './checks'

beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-06-15T12:00:00+08:00') }))

const site = { ...noSite(), title: 'Square' }

test('what is wrong is told in its order, one thing at a time', () => {
  let ride: RideAhead = {
    useTime: '',
    pickup: { ...noSite(), scope: false },
    dropOff: noSite(),
    forbidden: 'Roadworks',
  }
  const mends: Partial<RideAhead>[] = [
    {},
    { useTime: '2026-06-16 18:00:00' },
    { pickup: { ...site, scope: false } },
    { pickup: site },
    { forbidden: undefined },
    { dropOff: site },
  ]
  expect(mends.map((mend) => checkRideAhead((ride = { ...ride, ...mend })))).toEqual([
    { tell: 'travel.confirmCar_reservation.selectAppointmentTime' },
    { tell: 'travel.travel.tip.fromAddress' },
    { tell: 'travel.travel.tip.scope' },
    { tell: 'Roadworks' },
    { tell: 'travel.travel.tip.toAddressEmpty' },
    undefined,
  ])
})
