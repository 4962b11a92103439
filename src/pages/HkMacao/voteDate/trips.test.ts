import { expect, it } from 'vitest'
import { legOut, sampleTrip } from '../../../../tests/sample-coach'
import { isShortStay, offersOf } from './trips'

it.each([
  ['2027-03-15', '12:45', false],
  ['2027-03-15', '13:10', false],
  ['2027-03-15', '12:44', true],
  ['2027-03-15', '08:30', true],
  ['2027-03-16', '08:30', false],
])('out on the 15th at 09:45, back on %s at %s asks first: %s', (date, time, asks) =>
  expect(isShortStay({ date: '2027-03-15', time: '09:45' }, { date, time })).toBe(asks),
)

it('offers a trip by the time at the chosen station, and none that passes it by', () => {
  const offers = offersOf([sampleTrip(legOut, { upStationCode: 'MA09' }), sampleTrip(legOut)])
  expect(offers).toMatchObject([{ upStationTime: '09:30', upStationAddress: '2 Long Street' }])
})
