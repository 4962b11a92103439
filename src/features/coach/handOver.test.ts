import { expect, it } from 'vitest'
import { pageUrl, splitAddress } from '@/shell/address'
import { legBack, legOut, oneWay, roundTrip, sampleTrip } from '../../../tests/sample-coach'
import { daysOnSale, within } from './days'
import { readBooking, readJourney, readLeg } from './handOver'

const sent = (data?: object | string) => splitAddress(pageUrl('/page', { data })).query.data
const opened = (data?: object | string) => ({ query: { data: sent(data) }, isFromOutside: false })
const journey = { orderType: 5, citys: legOut, returnCitys: legBack, startTime: '2027-03-15', returnTime: '2027-03-17' }

it('hands on stations with "&" and "#" in their names', () => {
  expect(readLeg(sent(legOut))).toEqual(legOut)
  expect(readJourney(opened(journey))).toEqual(journey)
  expect(readBooking(sent(roundTrip))).toEqual(roundTrip)
})

it.each([
  ['nothing', undefined],
  ['half a record', '{"citys":['],
  ['null', 'null'],
  ['an unknown kind', { ...journey, orderType: 6 }],
  ['a day that there is not', { ...journey, startTime: '2027-02-30' }],
  ['a return without its day', { ...journey, returnTime: undefined }],
  ['a return without its leg', { ...journey, returnCitys: [] }],
  ['a return that goes out again', { ...journey, returnCitys: legOut }],
  ['both ends in one city', { ...journey, citys: [legOut[0], legOut[0]] }],
  ['an end without a station', { ...journey, citys: [legOut[0], { ...legOut[1], stationCode: '' }] }],
])('takes %s for no journey', (_, data) => expect(readJourney(opened(data))).toBeUndefined())

it.each([
  ['no trip', { ...oneWay, goData: undefined }],
  ['a trip that passes the station by', { ...oneWay, goData: sampleTrip(legOut, { upStationCode: 'MA09' }) }],
  ['stops that are no list', { ...oneWay, goData: { ...oneWay.goData, downStations: 'HK01' } }],
  ['a trip without a fare', { ...oneWay, goData: { ...oneWay.goData, salePriceMOP: null } }],
  ['a return before the departure', { ...roundTrip, useDate: '2027-03-18' }],
  ['a return without its trip', { ...roundTrip, returnData: {} }],
])('takes %s for no booking', (_, data) => expect(readBooking(sent(data))).toBeUndefined())

it('moves a date that is not on sale to the nearest that is', () => {
  const days = daysOnSale('2026-06-15')
  const moved = ['2001-01-01', days[7]!.date, '2999-01-01'].map((date) => within(days, date))
  expect(moved).toEqual([0, 7, 29].map((place) => days[place]!.date))
})
