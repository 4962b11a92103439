import { expect, test } from 'vitest'
import type { CustomerAddress } from '@/common/api/customer'
import type { MapTip } from '@/common/api/map'
import { aimOf, inBookingRegion, markKeyword, pioChange, siteOfHub, siteOfSaved, sitesOf } from './sites'

const tip = (fields: Partial<MapTip>): MapTip => ({
  id: [],
  name: '大炮台',
  district: [],
  adcode: '820002',
  location: '113.54751,22.19416',
  address: '炮台斜巷',
  ...fields,
})

test('suggestions keep their order; those without a position go, and what is unknown is no list', () => {
  const tips = [tip({ name: '3 路巴士', location: [] }), tip({}), tip({ name: '官也街', address: [], adcode: [] })]
  const location = { lng: '113.54751', lat: '22.19416' }
  expect(pioChange(tips)).toEqual([
    { title: '大炮台', address: '炮台斜巷', adCode: '820002', scope: true, location },
    { title: '官也街', address: '', adCode: '820000', scope: true, location },
  ])
  expect(pioChange(null)).toEqual([])
})

test('an empty row, or one without a position, takes no other saved address with it', () => {
  const rows = [null, { address: '無處' }, { address: '家', lon: '113.55', lat: '22.19' }] as CustomerAddress[]
  expect(sitesOf(rows, siteOfSaved).map(({ title }) => title)).toEqual(['家'])
})

test.each([
  ['820004', '820000'],
  [820006, '820000'],
  ['440402', '440402'],
  [448200, '448200'],
])('the region %j is booked as %j', (adCode, booked) => {
  const site = { ...siteOfHub({ name: '關閘', longitude: 113, latitude: 22 }), adCode: adCode as string }
  expect(inBookingRegion(site).adCode).toBe(booked)
})

test.each([
  [{}, 'start'],
  [{ type: 'go' }, 'start'],
  [{ type: 'return' }, 'end'],
  [{ type: 'return', aimType: 'start' }, 'start'],
  [{ type: 'go', aimType: 'end' }, 'end'],
])('%o chooses the %s', (query, aim) => expect(aimOf(query)).toBe(aim))

test.each([
  ['澳門大學澳門', '澳門', '[澳門]大學[澳門]'],
  ['Av. Dr. Sun', '.', 'Av[.] Dr[.] Sun'],
  ['Lisboa (Old)', '(O', 'Lisboa [(O]ld)'],
  ['Macau Tower', 'macau', 'Macau Tower'],
  ['aaa', 'aa', '[aa]a'],
  ['大三巴', '', '大三巴'],
])('%s with %j typed', (title, keyword, shown) => {
  const pieces = markKeyword(title, keyword).map(({ text, isMarked }) => (isMarked ? `[${text}]` : text))
  expect(pieces.join('')).toBe(shown)
})
