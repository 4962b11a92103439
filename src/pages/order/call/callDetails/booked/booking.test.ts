import { expect, it } from 'vitest'
import type { RideInfo } from '@/features/ride/states'
import { bookingActions, failureTip, headerOf, riderTail } from './booking'

const ride = (fields: object) => ({ orderType: 2, isShare: false, liveryInfo: {}, ...fields }) as RideInfo

it.each([
  [100, 'departure', []],
  [105, 'departure', []],
  [110, 'departure', []],
  [115, 'waitlisted', ['customer_service', 'cancel_order']],
  [120, 'failed', ['customer_service']],
  [125, 'departure', ['customer_service', 'cancel_order']],
  [160, 'cancelled', []],
])('heads a booking in %i as %s', (status, header, actions) => {
  expect(headerOf(ride({ status }))).toBe(header)
  const isEnd = header === 'failed' || header === 'cancelled'
  expect(headerOf(ride({ status, orderType: 3 }))).toBe(isEnd ? header : undefined)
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
