import { expect, test } from 'vitest'
import { isSamePoint, nearestPlace } from './naming'

const CITY = '澳門特別行政區'
const poi = (name: string, distance: string, type = '住宿服务') => ({
  id: name,
  name,
  type,
  address: '',
  distance,
  location: `113.5${distance},22.1${distance}`,
})
const answer = (pois: ReturnType<typeof poi>[], city: string | [] = CITY) => ({
  pois,
  addressComponent: { adcode: '820003', city },
})

test.each([
  ['a few metres', 113.558699, 22.185651, true],
  ['the fifth decimal of the latitude', 113.558699, 22.185661, false],
  ['the fourth decimal of the longitude', 113.558731, 22.185658, false],
  ['a text', '113.558612', '22.185659', true],
])('the same point, moved by %s', (_case, lng, lat, isSame) => {
  expect(isSamePoint({ lng: 113.558631, lat: '22.185658' }, { lng, lat })).toBe(isSame)
})

test('nothing is the same as the start or as a coarse point', () => {
  expect(isSamePoint({ lng: 0, lat: 0 }, { lng: 0, lat: 0 })).toBe(false)
  expect(isSamePoint({ lng: 113.5, lat: 22.185658 }, { lng: 113.5, lat: 22.185658 })).toBe(false)
})

test('a pick-up has the name of the nearest place, without estates and without the city', () => {
  const pois = [
    poi('工業園', '3', '商务住宅;产业园区;产业园区'),
    poi(`${CITY}永利酒店`, '110'),
    poi(`${CITY}金蓮花廣場`, '25'),
  ]
  const place = {
    title: '金蓮花廣場',
    address: '金蓮花廣場',
    adCode: '820003',
    location: { lng: '113.525', lat: '22.125' },
  }
  expect(nearestPlace(answer(pois))).toEqual(place)
  expect(nearestPlace(answer([poi('Macau Tower', '25')], 'Macau'))?.title).toBe('Tower')
  expect(nearestPlace(answer(pois, []))?.title).toBe(`${CITY}金蓮花廣場`)
  expect(nearestPlace(answer([pois[0]!]))).toBeUndefined()
})
