import { expect, it } from 'vitest'
import type { RideInfo } from '@/features/ride/states'
import { bookingActions, failureTip, headerOf, riderTail } from './booking'

const ride = (fields: object) => ({ orderType: 2, isShare: false, liveryInfo: {}, ...fields }) as RideInfo

it.each([
  [100, 'departure', undefined],
  [105, 'departure', undefined],
  [110, 'departure', undefined],
  [115, 'waitlisted', 'waitlisted'],
  [120, 'failed', 'failed'],
  [125, 'departure', 'departure'],
  [130, 'departure', 'departure'],
  [135, 'departure', 'departure'],
  [160, 'cancelled', 'cancelled'],
])('heads a booking in %i as %s, an airport pick-up as %s', (status, booked, airport) => {
  expect([2, 3].map((orderType) => headerOf(ride({ status, orderType })))).toEqual([booked, airport])
})

it.each([130, 135])('heads no ride for now in %i', (status) =>
  expect(headerOf(ride({ status, orderType: 1 }))).toBeUndefined(),
)

it.each([
  [100, []],
  [115, ['customer_service', 'cancel_order']],
  [120, ['customer_service']],
  [125, ['customer_service', 'cancel_order']],
  [160, []],
])('offers with a booking in %i: %j', (status, actions) => {
  expect(bookingActions(ride({ status }))).toEqual(actions)
  expect(bookingActions(ride({ status, orderType: 3 }))).toEqual(actions)
  expect(bookingActions(ride({ status, isShare: true }))).toEqual([])
})

it.each([
  ['您当前已有预约，请预约其他时段', 'appointmentFailTip2'],
  ['您當前已有預約，請預約其他時段', 'appointmentFailTip'],
  ['您当前已有预约，请预约其他时段。', 'appointmentFailTip'],
  [null, 'appointmentFailTip'],
])('explains the remark %j', (remark, tip) => {
  expect(failureTip(ride({ remark }))).toBe(`order.allState.${tip}`)
})

it.each([
  [{ isCallOther: '1', passengerPhone: 66120457 }, '0457'],
  [{ isCallOther: 1, passengerPhone: null }, ''],
  [{ isCallOther: 0, passengerPhone: '66120457' }, undefined],
])("names the end of another rider's number: %j", (liveryInfo, tail) => {
  expect(riderTail(ride({ liveryInfo }))).toBe(tail)
})
