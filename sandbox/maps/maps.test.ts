/*
 * Checks the map calls by sending requests to the whole sandbox, so that routes, key checks and
 * query parsing take part. Most tests send a made-up key, since the AMap calls refuse only a
 * missing or used-up one. The last test uses up a key and doesn't give it back, so a test added
 * after it needs another key.
 */
import { expect, it } from 'vitest'
import { md5 } from '../../src/common/api/md5'
import { sandbox } from '../index'
import { SIGNING_KEY } from './keys'

/**
 * URLSearchParams encodes the values, which matters for the signature test: the signature there
 * covers the plain text.
 */
async function ask(path: string, query: Record<string, string>) {
  const answer = await sandbox.request(`${path}?${new URLSearchParams(query)}`)
  return answer.json()
}

const geocode = (location: string, language = 'zh_ch', key = 'k') =>
  ask('/amap-api/v3/geocode/regeo', { key, location, language })

// An empty list as `city` is what geocode gives for the islands and for places outside Macau.
it.each([
  ['Senado Square', '113.5448,22.1906', '澳門', '820003'],
  ['a lane', '113.5600,22.2050', '澳門', '820001'],
  ['a hill of Coloane', '113.5650,22.1140', [], '820008'],
  ['the sea', '113.5600,22.1700', [], '820006'],
  ['Hengqin', '113.5300,22.1300', [], '440402'],
])('names three to five places around %s', async (_, location, city, adcode) => {
  const { info, regeocode } = await geocode(location)
  expect(info).toBe('OK')
  expect(regeocode.addressComponent).toMatchObject({ city, adcode })
  expect(regeocode.pois.length).toBeGreaterThanOrEqual(3)
  expect(regeocode.pois.length).toBeLessThanOrEqual(5)
  const distances = regeocode.pois.map((poi: { distance: string }) => poi.distance)
  // Distances are texts, so they are compared as numbers: as text, '10.000' would come before
  // '9.000'.
  expect(distances).toEqual(distances.toSorted((one: string, other: string) => Number(one) - Number(other)))
  expect(distances[0]).toMatch(/^\d+\.\d+$/)
})

it('speaks English', async () => {
  const { regeocode } = await geocode('113.5448,22.1906', 'en')
  expect(regeocode.pois[0].name).toBe('Senado Square')
})

it('finds places by any script, within the region asked for', async () => {
  const find = async (keywords: string, city: string) => {
    const { tips } = await ask('/amap-api/v3/assistant/inputtips', { key: 'k', keywords, city })
    return tips.map((tip: { name: string }) => tip.name)
  }
  // The search word is in simplified script, but the answer is in traditional script because the
  // query names no language.
  expect(await find('码头', '820000')).toContain('外港客運碼頭')
  expect(await find('FERRY', '820000')).toContain('氹仔客運碼頭')
  expect((await find('氹仔碼頭', '820000'))[0]).toBe('氹仔客運碼頭')
  // Macau's code leaves out matches on the other side of the border.
  expect(await find('拱北', '820000')).toEqual([])
  expect(await find('', '820000')).toEqual([])
})

it('drives along the roads', async () => {
  const { route } = await ask('/amap-api/v3/direction/driving', {
    key: 'k',
    origin: '113.5448,22.1906',
    destination: '113.5705,22.1600',
  })
  const [path] = route.paths
  // The two points lie about 4.3 km apart in a straight line, so 4200 is a low bound for a way
  // along roads. At 7 metres a second that takes 600 seconds, well over the 300 below.
  expect(Number(path.distance)).toBeGreaterThan(4200)
  expect(Number(path.duration)).toBeGreaterThan(300)
  const ends = path.steps.map(({ polyline }: { polyline: string }) => [
    polyline.split(';')[0],
    polyline.split(';').at(-1),
  ])
  // The first point of each step has to be the last point of the step before.
  expect(ends.slice(1).map(([first]: string[]) => first)).toEqual(ends.slice(0, -1).map(([, last]: string[]) => last))
})

it('finds no road to a place outside its map', async () => {
  // '0,0' can be read as a point, so the request gets as far as the road check and isn't refused
  // for its parameters.
  const query = { key: 'k', origin: '113.5448,22.1906', destination: '0,0' }
  expect(await ask('/amap-api/v3/direction/driving', query)).toMatchObject({ status: '0', info: 'NO_ROADS_NEARBY' })
})

it('wants Tencent requests signed', async () => {
  const path = '/ws/place/v1/suggestion'
  // The space, `&` and `#` look different once encoded, so a signature over the encoded text would
  // fail here.
  const query = { key: 'K', keyword: "Lord's & Co 1#", language: 'en' }
  const sig = md5(`${path}?key=K&keyword=Lord's & Co 1#&language=en${SIGNING_KEY}`)
  expect(await ask(`/tencent-api${path}`, { ...query, sig })).toMatchObject({ status: 0 })
  // The old signature with a changed keyword has to be refused.
  expect(await ask(`/tencent-api${path}`, { ...query, keyword: 'Lord', sig })).toMatchObject({ status: 111 })
})

it('has keys that can run out', async () => {
  // The list sent here replaces the old one. Only the first key is used up, so the second must
  // still work.
  await sandbox.request('/sandbox/spent-map-keys', { method: 'PUT', body: '["sandbox-lbs-1"]' })
  expect(await geocode('113.55,22.19', 'en', 'sandbox-lbs-1')).toMatchObject({ infocode: '10003' })
  expect(await geocode('113.55,22.19', 'en', 'sandbox-lbs-2')).toMatchObject({ info: 'OK' })
})
