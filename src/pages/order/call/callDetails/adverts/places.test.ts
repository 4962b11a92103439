import { expect, it } from 'vitest'
import type { RideInfo } from '@/features/ride/states'
import { adPageOf } from './places'

it.each([
  [[100, 105, 110, 115, 125], undefined, 'call_doing'],
  [[130, 135], 7, 'call_receive'],
  [[140], 7, 'call_onway'],
  [[137, 145, 150, 155], 7, 'call'],
  [[120, 160], undefined, 'call'],
  [[106, 155], undefined, undefined],
])('in %j with the driver %j advertises %j', (states, driverId, adPage) => {
  for (const orderType of [1, 2, 3])
    for (const status of states)
      expect(adPageOf({ status, orderType, liveryInfo: { driverId } } as RideInfo)).toBe(adPage)
})
