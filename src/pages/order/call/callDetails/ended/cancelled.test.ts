import { expect, it } from 'vitest'
import type { RideInfo } from '@/features/ride/states'
import { cancelledView } from './cancelled'

const times = { createTime: '2024-03-05 14:30:27', useTime: '2024-03-06 09:00:00' }
const driver = { driverId: 7 }

it.each([
  [{ status: 155, orderType: 1 }, 'orderCancelled', '2024-03-05 14:30', false, false],
  [{ status: 155, orderType: 2 }, 'orderCancelled', '2024-03-06 09:00', true, false],
  [{ status: 155, orderType: 3, isShare: true }, 'orderCancelled', '2024-03-06 09:00', false, false],
  [{ status: 155, orderType: 3, useTime: undefined }, 'orderCancelled', undefined, false, false],
  [{ status: 155, orderType: 2, liveryInfo: driver }, 'orderCancelled', '2024-03-05 14:30:27', false, false],
  [{ status: 155, orderType: 1, liveryInfo: driver, isShare: true }, 'orderCancelled', times.createTime, false, true],
  [{ status: 106, orderType: 1, liveryInfo: driver, isShare: true }, 'orderNoReply', '2024-03-05 14:30', false, false],
])('shows %j', (fields, title, time, hasDivider, showsDriverOnly) => {
  expect(cancelledView({ ...times, isShare: false, liveryInfo: {}, ...fields } as RideInfo)).toEqual({
    title: `order.call_callDetails.map.${title}`,
    time,
    hasDivider,
    showsDriverOnly,
  })
})
