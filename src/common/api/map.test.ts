import { beforeEach, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { getStorage, setStorage } from '@/platform/storage'
import { mapDriver, mapGeocode, mapInputtips } from './map'
import { apiNeeds } from './needs'

const language = vi.hoisted(() => ({ value: 'zh-Hant' }))
vi.mock('@/common/request', () => ({
  request: vi.fn(async () => ({ info: 'OK' })),
  inBackground: (_: unknown, begin: () => unknown) => begin(),
  asFromHere: <Call>(call: Call) => call,
}))
vi.mock('@/locale', () => ({
  locale: language,
  isChinese: {
    get value() {
      return language.value !== 'en'
    },
  },
}))

beforeEach(() => {
  vi.mocked(request).mockClear()
  language.value = 'zh-Hant'
  apiNeeds.mapKey = async () => ({ keyValue: 'K' })
  apiNeeds.signingKey = async () => 'TESTSK'
})

const lastUrl = () => vi.mocked(request).mock.lastCall![0].url

it('asks AMap in the language of the app', async () => {
  await mapGeocode(113.5, '22.1')
  expect(lastUrl()).toBe(
    '/v3/geocode/regeo?key=K&location=113.5%2C22.1&extensions=all&roadlevel=1&radius=200&language=zh_ch',
  )
  expect(request).toHaveBeenCalledWith(expect.objectContaining({ custom: { apiHostKey: 'amap_url' } }))
  language.value = 'en'
  await mapInputtips({ keywords: 'A&B', city: '820000' })
  expect(lastUrl()).toBe(
    '/v3/assistant/inputtips?key=K&keywords=A%26B&datatype=all&language=en&city=820000&citylimit=true',
  )
  await mapDriver('113.5,22.1', '113.6,22.2')
  expect(lastUrl()).toBe('/v3/direction/driving?key=K&origin=113.5%2C22.1&destination=113.6%2C22.2&extensions=all')
})

it.each([
  [
    'zh-Hant',
    '氹仔碼頭',
    undefined,
    'keyword=%E6%B0%B9%E4%BB%94%E7%A2%BC%E9%A0%AD&language=cn&sig=929d74072c870016a4d703e0315cacf8',
  ],
  [
    'en',
    'A&B 1#',
    '澳門',
    'keyword=A%26B%201%23&language=en&region=%E6%BE%B3%E9%96%80&region_fix=1&sig=b1eebf289fd36bd3720bbb7794a0474b',
  ],
])('signs for Tencent what was typed, and sends it encoded (%s)', async (locale, keywords, city, query) => {
  language.value = locale
  apiNeeds.mapKey = async () => ({ keyValue: 'TESTKEY', mapType: 'Tencent' })
  await mapInputtips({ keywords, city })
  expect(lastUrl()).toBe(`/ws/place/v1/suggestion?key=TESTKEY&${query}`)
  expect(request).toHaveBeenCalledWith(expect.objectContaining({ custom: { apiHostKey: 'tencent_url' } }))
})

it.each(['去橫琴口岸', '横琴'])('knows the Hengqin crossing without asking (%s)', async (keywords) => {
  const { tips } = await mapInputtips({ keywords, city: '820000' })
  expect(tips).toMatchObject([{ name: '横琴口岸', adcode: '440402', location: '113.551088,22.138715' }])
  expect(request).not.toHaveBeenCalled()
})

it('asks with its own key when the back end lends none', async () => {
  apiNeeds.mapKey = () => Promise.reject(new Error('offline'))
  await mapInputtips({ keywords: '氹仔' })
  expect(lastUrl()).toContain(`/v3/assistant/inputtips?key=${import.meta.env.VITE_MAP_SEARCH_KEY}&`)
})

it('waits three seconds in all for lent keys that come late, and then uses the app’s own', async () => {
  vi.useFakeTimers()
  const lent = new Promise<{ keyValue: string }>((resolve) => setTimeout(resolve, 20_000, { keyValue: 'late' }))
  apiNeeds.mapKey = () => lent
  const calls = Promise.all([mapGeocode(1, 2), mapGeocode(3, 4)])
  await vi.advanceTimersByTimeAsync(2900)
  expect(request).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(100)
  await calls
  await mapGeocode(5, 6)
  expect(lastUrl()).toContain('location=5%2C6')
  expect(lastUrl()).not.toContain('key=late')
  await vi.advanceTimersByTimeAsync(17_000)
  await mapGeocode(7, 8)
  expect(lastUrl()).toContain('key=late')
  vi.useRealTimers()
})

it.each([
  { used: 'K2', failure: { infocode: '10003' }, chosen: 'K3' },
  { used: 'K3', failure: { infocode: 10003 }, chosen: 'K1' },
  { used: 'gone', failure: { infocode: '40002' }, chosen: 'K1' },
  { used: 'K2', failure: { infocode: '20000' }, chosen: 'K2' },
  { used: 'K2', failure: { status: 121 }, mapType: 'Tencent', chosen: 'K3' },
  { used: 'K2', failure: { errMsg: 'request:fail timeout' }, mapType: 'Tencent', chosen: 'K2' },
])('after $failure with key $used, $chosen is chosen for the next call', async ({ used, failure, mapType, chosen }) => {
  apiNeeds.mapKey = async () => ({ keyValue: used, mapType })
  apiNeeds.mapKeys = () => ['K1', 'K2', 'K3'].map((keyValue) => ({ keyValue }))
  setStorage('quvanoMapKey', { mapLBSkey: 'L1', mapSearchKey: 'K2' })
  vi.mocked(request).mockRejectedValueOnce(failure)
  await expect(mapInputtips({ keywords: '氹仔' })).rejects.toBe(failure)
  expect(getStorage('quvanoMapKey')).toEqual({ mapLBSkey: 'L1', mapSearchKey: chosen })
  expect(request).toHaveBeenCalledTimes(1)
})

it("gives Tencent's places in the form of AMap's", async () => {
  const place = (title: string, adcode: number, location?: object) => ({ title, adcode, location })
  apiNeeds.mapKey = async () => ({ keyValue: 'K', mapType: 'Tencent' })
  vi.mocked(request).mockResolvedValueOnce({
    count: 3,
    data: [
      place('大三巴', 820001, { lat: 22.19, lng: 113.54 }),
      place('nowhere', 820001),
      place('口岸', 440402, { lat: 22.21, lng: 113.55 }),
    ],
  })
  const answer = await mapInputtips({ keywords: '大' })
  expect(answer).toMatchObject({ count: 3, info: 'OK', infocode: '10000', status: '1' })
  expect(answer.tips).toEqual([
    expect.objectContaining({ name: '大三巴', title: '大三巴', location: '113.54,22.19', adcode: '820000' }),
    expect.objectContaining({ name: '口岸', location: '113.55,22.21', adcode: '440402' }),
  ])
})
