import { expect, it } from 'vitest'
import { priceRequest, readBooking, submission } from './booking'

const BOOKING = {
  address: '機場',
  useTime: '2027-01-05 09:00:00',
  useDay: 2,
  VehicleModel: { productId: 11, carId: 0 },
}
const opened = (info?: string) => ({ query: { info }, isFromOutside: false })
const USER = { name: '陳大文', phone: '66881234', phoneAreaCode: '00853' }

it.each([
  undefined,
  '{',
  'null',
  '5',
  '[]',
  '{}',
  JSON.stringify({ ...BOOKING, VehicleModel: null }),
  JSON.stringify({ ...BOOKING, VehicleModel: 'bus' }),
  JSON.stringify({ ...BOOKING, useTime: {} }),
])('%s is no booking', (info) => {
  expect(readBooking(opened(info))).toBeUndefined()
})

it.each([
  [false, '', '', [0, '陳大文', '66881234']],
  [true, '', ' ', [1, '陳大文', '66881234']],
  [true, '媽媽', '', [1, '媽媽', '66881234']],
  [true, '媽媽', '66000000', [1, '媽媽', '66000000']],
])('for others %s, "%s", "%s" sends %j', (isCallOther, editName, editPhone, passenger) => {
  const request = priceRequest(readBooking(opened(JSON.stringify(BOOKING)))!, USER)
  const sent = submission(request, '3600.00', { isCallOther, editName, editPhone, passengerRemark: '' })
  expect([sent.isCallOther, sent.passengerName, sent.passengerPhone]).toEqual(passenger)
  expect(sent).toMatchObject({ orderType: 6, carId: 0, amount: '3600.00', passengerAreaCode: '00853' })
})
