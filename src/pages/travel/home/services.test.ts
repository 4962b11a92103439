import { expect, test } from 'vitest'
import type { AppBusinessConfig } from '@/common/api/order'
import { noSite } from '@/features/travel/records'
import { gridOf, kestoOf, linkOf, orderPages, toPages, toServices } from './services'

const row = (businessCode: string, indexLink = '', orderDetailUrl = '') =>
  ({
    businessCode,
    indexLink,
    orderDetailUrl,
    indexNameZhHant: '船票',
    indexNameZhHans: '船票',
    indexNameEn: 'Ferry & more',
  }) as AppBusinessConfig
const services = (count: number) =>
  toServices(
    Array.from({ length: count }, (_, index) => row(`S${index}`)),
    'en',
  )

test('a business line without a link keeps the others in the grid', () => {
  const lines = toServices([row('KESTO', null as never), row('FERRY', 'https://a.mo', 'https://a.mo/order')], 'en')
  expect([orderPages(lines), kestoOf(lines).url]).toEqual([{ FERRY: 'https://a.mo/order' }, ''])
})

test('a service without an English name has its Chinese one, also as the title of its web page', () => {
  const [ferry] = toServices([{ ...row('FERRY', 'https://a.mo'), indexNameEn: '' }], 'en')
  expect(linkOf(ferry!, null)).toBe(`https://a.mo?appTitle=${encodeURIComponent('船票')}`)
})

test.each([
  [0, [], false, 4],
  [4, [4], false, 4],
  [5, [5], false, 5],
  [6, [6], false, 4],
  [8, [8], false, 4],
  [9, [9], true, 5],
  [10, [10], true, 5],
  [15, [10, 5], true, 5],
  [23, [10, 10, 3], true, 5],
])('%i services stand on pages of %j', (count, sizes, isDense, columns) => {
  const pages = toPages(services(count))
  expect(pages.map(({ child }) => child.length)).toEqual(sizes)
  expect(gridOf(pages)).toEqual({ isDense, columns })
})

const pin = { ...noSite(), location: { lat: '22.19', lng: 113.54 } }
const pinInLink = `lat=22.19&lng=113.54&pin=${encodeURIComponent(JSON.stringify(pin))}`
test.each([
  ['https://a.example/ferry', null, 'https://a.example/ferry?appTitle=Ferry%20%26%20more'],
  ['http://a.example/#/ferry?from=home', pin, 'http://a.example/#/ferry?from=home&appTitle=Ferry%20%26%20more'],
  ['/pages/HkMacao/index', pin, '/pages/HkMacao/index'],
  ['/pages/travel/macao', null, '/pages/travel/macao'],
  ['/pages/travel/macao', pin, `/pages/travel/macao?${pinInLink}`],
  ['/pages/travel/macao?kestoNoCarJumpFlag=1', pin, `/pages/travel/macao?kestoNoCarJumpFlag=1&${pinInLink}`],
])('%s with the pin at %j leads to %s', (indexLink, place, link) => {
  expect(linkOf({ indexLink, name: 'Ferry & more' }, place)).toBe(link)
})

test.each([
  [[row('SHOP')], { isOpen: false, url: '', detailUrl: '' }],
  [
    [row('Kesto', 'http://k')],
    { isOpen: true, url: 'http://k', detailUrl: 'http://k/pagesTravel/pages/itinerary/Index' },
  ],
  [[row('KESTO', 'http://k/', 'http://k/order')], { isOpen: true, url: 'http://k/', detailUrl: 'http://k/order' }],
])('the ordinary-taxi service among %j', (rows, kesto) => {
  expect(kestoOf(toServices(rows, 'en'))).toEqual(kesto)
})
