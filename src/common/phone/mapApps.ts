import { settings } from '@/common/settings'
import { isWeb } from '@/platform/host'
import { isAppInstalled, openUrl } from '@/platform/otherApps'
import { systemInfo } from '@/platform/system'
import { showActionSheet } from '@/shell/actionSheet'
import { currentPage } from '@/shell/navigation'

type Point = { latitude: number | string; longitude: number | string }
export type MapDestination = Point & { storeAddress: string }
export type MapOrigin = { latitude: number | string | null; longitude: number | string | null } | null | undefined
type MapAppName = 'amap' | 'baidumap' | 'qqmap' | 'maps'
export type MapAppEntry = { title: string; hasApp: boolean; name: MapAppName; androidName: string; iosName: string }

const MAP_APPS: Omit<MapAppEntry, 'hasApp'>[] = [
  { name: 'amap', title: '高德地圖', androidName: 'com.autonavi.minimap', iosName: 'iosamap://' },
  { name: 'baidumap', title: '百度地圖', androidName: 'com.baidu.BaiduMap', iosName: 'baidumap://' },
  { name: 'qqmap', title: '騰訊地圖', androidName: 'com.tencent.map', iosName: 'qqmap://' },
  { name: 'maps', title: 'Apple地圖', androidName: '', iosName: 'maps://' },
]
const APP_STORE_IDS: Record<MapAppName, number> = {
  amap: 461703208,
  baidumap: 452186370,
  qqmap: 481623196,
  maps: 915056765,
}
/** Where Android phones get the apps. */
const DOWNLOAD_PAGES: Partial<Record<MapAppName, string>> = {
  amap: import.meta.env.VITE_AMAP_DOWNLOAD_URL,
  baidumap: import.meta.env.VITE_BAIDUMAP_DOWNLOAD_URL,
  qqmap: import.meta.env.VITE_QQMAP_DOWNLOAD_URL,
}
/** The services' web pages for browsers, which can't tell whether an app is missing. They lead on into the app. */
const ROUTE_PAGES: Partial<Record<MapAppName, string>> = {
  amap: import.meta.env.VITE_AMAP_ROUTE_URL,
  baidumap: import.meta.env.VITE_BAIDUMAP_ROUTE_URL,
  qqmap: import.meta.env.VITE_QQMAP_ROUTE_URL,
  maps: import.meta.env.VITE_APPLE_MAPS_ROUTE_URL,
}
/** The name by which the map services know this app. */
const SOURCE = import.meta.env.VITE_MAP_SOURCE_NAME ?? ''

const MY_POSITION = encodeURIComponent('我的位置')
const BAR = encodeURIComponent('|')

const isOnIos = () => systemInfo().platform === 'ios'
const isPoint = (point: MapOrigin): point is Point => !!point?.latitude && !!point.longitude
const coordinates = ({ latitude, longitude }: Point) => `${latitude},${longitude}`

/** Each value is encoded as it goes in, so that "A&B #3" arrives whole. */
function routeLink(name: MapAppName, destination: MapDestination, origin: MapOrigin): string {
  const place = encodeURIComponent(destination.storeAddress ?? '')
  const source = encodeURIComponent(SOURCE)
  const there = coordinates(destination)
  const here = isPoint(origin) ? coordinates(origin) : ''
  if (name === 'maps') return `maps://?q=${place}&ll=${there}`
  if (name === 'qqmap') {
    // This app needs a start, and takes the phone's position by this name.
    const from = `${MY_POSITION}&fromcoord=${here || 'CurrentLocation'}`
    return `qqmap://map/routeplan?type=drive&from=${from}&to=${place}&tocoord=${there}&referer=${source}`
  }
  if (name === 'baidumap') {
    const from = here && `origin=name:${MY_POSITION}${BAR}latlng:${here}&`
    const caller = isOnIos() ? 'ios.baidu.openAPIdemo' : 'andr.baidu.openAPIdemo'
    return `baidumap://map/direction?${from}destination=name:${place}${BAR}latlng:${there}&mode=driving&coord_type=gcj02&src=${caller}`
  }
  const start = isOnIos() ? `iosamap://path?sourceApplication=${source}` : 'amapuri://route/plan/?sid=&did='
  return `${start}&dlat=${destination.latitude}&dlon=${destination.longitude}&dname=${place}&dev=0&t=0`
}

function routePage(name: MapAppName, { latitude, longitude, storeAddress }: MapDestination): string {
  const values: Record<string, string | number> = { lat: latitude, lng: longitude, name: storeAddress, source: SOURCE }
  return (ROUTE_PAGES[name] ?? '').replace(/\{(\w+)\}/g, (_, key) => encodeURIComponent(values[key] ?? ''))
}

function openMapURL({ name, androidName }: MapAppEntry, destination: MapDestination, origin: MapOrigin): void {
  const address = isWeb ? routePage(name, destination) : routeLink(name, destination, origin)
  openUrl(address, { androidPackage: androidName }).catch(() => {})
}

/** Opens the page where a missing map app can be downloaded. */
function openBrowserURL({ name }: MapAppEntry): void {
  const isFromStore = isOnIos() || name === 'maps'
  openUrl(
    isFromStore ? `https://${settings.appStoreHost}/cn/app/id${APP_STORE_IDS[name]}` : (DOWNLOAD_PAGES[name] ?? ''),
  ).catch(() => {})
}

/** Hands a place to the map app that the passenger chooses. */
export async function goThirdAppMap(destination: MapDestination, origin?: MapOrigin): Promise<void> {
  const page = currentPage()
  const offered = MAP_APPS.filter((app) => (isOnIos() || app.androidName) && (!isWeb || ROUTE_PAGES[app.name]))
  const entries = await Promise.all(
    offered.map(async (app) => ({ ...app, hasApp: isWeb || (await isAppInstalled(app).catch(() => false)) })),
  )
  if (currentPage() !== page) return
  const items = entries.map(({ title, hasApp }) => (hasApp ? title : `${title}（未安裝）`))
  const entry = entries[await showActionSheet({ title: '請選擇地圖', items, cancelText: '取消' })]
  if (!entry) return
  if (entry.hasApp) openMapURL(entry, destination, origin)
  else openBrowserURL(entry)
}
