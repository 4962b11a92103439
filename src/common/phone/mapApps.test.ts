import { beforeEach, describe, expect, it, vi } from 'vitest'
import { isAppInstalled, openUrl } from '@/platform/otherApps'
import { systemInfo } from '@/platform/system'
import { showActionSheet } from '@/shell/actionSheet'
import { goThirdAppMap } from './mapApps'

vi.mock('@/platform/otherApps', () => ({ isAppInstalled: vi.fn(), openUrl: vi.fn() }))
vi.mock('@/platform/system', () => ({ systemInfo: vi.fn() }))
vi.mock('@/shell/actionSheet', () => ({ showActionSheet: vi.fn() }))

const STORE = { latitude: 22.19, longitude: 113.54, storeAddress: 'A&B #3 新馬路' }
const ME = { latitude: 22.1, longitude: 113.5 }

function phone(platform: 'android' | 'ios', isInstalled: boolean, choice: number) {
  vi.mocked(systemInfo).mockReturnValue({ platform } as ReturnType<typeof systemInfo>)
  vi.mocked(isAppInstalled).mockResolvedValue(isInstalled)
  vi.mocked(showActionSheet).mockResolvedValue(choice)
  vi.mocked(openUrl).mockResolvedValue()
}

const opened = () => vi.mocked(openUrl).mock.lastCall?.[0]
/** The parts of the link as the map app reads them, each decoded once. */
const readLink = () =>
  Object.fromEntries(
    opened()!
      .split('?')[1]!
      .split('&')
      .map((pair) => pair.split('=').map(decodeURIComponent)),
  )

beforeEach(() => void vi.resetAllMocks())

describe('the sheet of map apps', () => {
  it.each([
    { platform: 'android', isInstalled: true, items: ['高德地圖', '百度地圖', '騰訊地圖'] },
    {
      platform: 'ios',
      isInstalled: false,
      items: ['高德地圖（未安裝）', '百度地圖（未安裝）', '騰訊地圖（未安裝）', 'Apple地圖（未安裝）'],
    },
  ] as const)('on $platform says which are installed', async ({ platform, isInstalled, items }) => {
    phone(platform, isInstalled, -1)
    await goThirdAppMap(STORE, ME)
    expect(vi.mocked(showActionSheet).mock.lastCall![0].items).toEqual(items)
    expect(openUrl).not.toHaveBeenCalled()
  })

  it('leads to where a missing app can be had', async () => {
    phone('ios', false, 0)
    await goThirdAppMap(STORE, ME)
    expect(opened()).toBe('https://apps.apple.com/cn/app/id461703208')
  })
})

describe('a route link', () => {
  it.each([
    {
      platform: 'android',
      choice: 0,
      start: 'amapuri://route/plan/?',
      read: { dlat: '22.19', dlon: '113.54', dname: STORE.storeAddress, t: '0' },
    },
    { platform: 'ios', choice: 0, start: 'iosamap://path?', read: { dlat: '22.19', dname: STORE.storeAddress } },
    {
      platform: 'android',
      choice: 1,
      start: 'baidumap://map/direction?',
      read: {
        origin: 'name:我的位置|latlng:22.1,113.5',
        destination: `name:${STORE.storeAddress}|latlng:22.19,113.54`,
        src: 'andr.baidu.openAPIdemo',
      },
    },
    {
      platform: 'ios',
      choice: 2,
      start: 'qqmap://map/routeplan?',
      read: { from: '我的位置', fromcoord: '22.1,113.5', to: STORE.storeAddress, tocoord: '22.19,113.54' },
    },
    { platform: 'ios', choice: 3, start: 'maps://?', read: { q: STORE.storeAddress, ll: '22.19,113.54' } },
  ] as const)('$start brings the address whole', async ({ platform, choice, start, read }) => {
    phone(platform, true, choice)
    await goThirdAppMap(STORE, ME)
    expect(opened()!.startsWith(start)).toBe(true)
    expect(readLink()).toMatchObject(read)
  })

  it.each([
    [1, /^baidumap:[^?]+\?destination=/],
    [2, /&fromcoord=CurrentLocation&/],
  ])('of app %i leaves a start that nobody knows to the app', async (choice, expected) => {
    phone('android', true, choice)
    await goThirdAppMap(STORE, { latitude: null, longitude: null })
    expect(opened()).toMatch(expected)
    expect(opened()).toContain(encodeURIComponent(STORE.storeAddress))
  })
})

describe('in a browser', () => {
  beforeEach(() => {
    vi.stubEnv('MODE', 'web')
    vi.resetModules()
    return () => vi.unstubAllEnvs()
  })

  it.each([
    [
      'android',
      0,
      'https://uri.amap.com/navigation',
      { to: `113.54,22.19,${STORE.storeAddress}`, coordinate: 'gaode' },
    ],
    [
      'android',
      1,
      'https://api.map.baidu.com/direction',
      { destination: `latlng:22.19,113.54|name:${STORE.storeAddress}`, coord_type: 'gcj02', src: 'quvano' },
    ],
    [
      'android',
      2,
      'https://apis.map.qq.com/uri/v1/routeplan',
      { to: STORE.storeAddress, tocoord: '22.19,113.54', referer: 'quvano' },
    ],
    ['ios', 3, 'https://maps.apple.com/', { daddr: '22.19,113.54' }],
  ] as const)('on %s choice %i opens %s', async (platform, choice, page, query) => {
    phone(platform, false, choice)
    await (await import('./mapApps')).goThirdAppMap(STORE, ME)
    const { origin, pathname, searchParams } = new URL(opened()!)
    expect(origin + pathname).toBe(page)
    expect(Object.fromEntries(searchParams)).toMatchObject(query)
  })
})
