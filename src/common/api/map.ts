import { isRefused } from '@/common/answers'
import { asFromHere, inBackground, request } from '@/common/request'
import { toSuggestions } from '@/common/suggestions'
import { wait } from '@/common/time/wait'
import { isChinese, locale } from '@/locale'
import { getStorage, setStorage } from '@/platform/storage'
import type { Value } from './call'
import { md5 } from './md5'
import { type MapKeyKind, type MapKeyRecord, apiNeeds } from './needs'

/** A longitude and a latitude, joined by a comma. */
type Point = string
/** The service sends an empty list for a text that it doesn't know. */
type Known<Text> = Text | []

export type MapPoi = {
  id: string
  name: string
  type: string
  address: Known<string>
  distance: string
  location: Point
}
export type MapTip = {
  id: Known<string>
  name: string
  district: Known<string>
  adcode: Known<string>
  location: Known<Point>
  address: Known<string>
}
export type MapPath = { distance: string; duration: string; steps: { polyline: string }[] }

type MapAnswer<Found> = { info: string; infocode?: string } & Found
export type MapAddress = MapAnswer<{
  regeocode: { pois: MapPoi[]; addressComponent: { adcode: string; city: Known<string> } }
}>
export type MapTips = MapAnswer<{ tips: MapTip[] }>
export type MapRoute = MapAnswer<{ route: { paths: MapPath[] } }>

const SUGGESTION_PATH = '/ws/place/v1/suggestion'
/** AMap's codes for a key that is used up, blocked or not valid. */
const SPENT_KEY_CODES = [10003, 10013, 10026, 10041, 10044, 10045, 40000, 40002, 40003]
const HENGQIN = /[横橫]琴/

const fallbackKeys = {
  mapLBSkey: import.meta.env.VITE_MAP_LBS_KEY ?? '',
  mapSearchKey: import.meta.env.VITE_MAP_SEARCH_KEY ?? '',
}

/** Milliseconds that the calls wait for the keys that the back end lends. After that they take the app's own at once. */
const PATIENCE = 3000
const tooLate: Partial<Record<MapKeyKind, Promise<void>>> = {}

async function keyOf(kind: MapKeyKind): Promise<MapKeyRecord> {
  tooLate[kind] ??= wait(PATIENCE)
  const asking = apiNeeds.mapKey(kind).catch(() => undefined)
  void asking.then(() => delete tooLate[kind])
  return (await Promise.race([asking, tooLate[kind]])) ?? { keyValue: fallbackKeys[kind] }
}

const signingKey = async (): Promise<string> =>
  (await apiNeeds.signingKey().catch(() => '')) || (import.meta.env.VITE_TENCENT_SIGNING_KEY ?? '')

/** Builds a query and leaves out the parts that are undefined. */
function queryOf(
  parts: Record<string, Value | undefined>,
  write: (value: Value) => string = encodeURIComponent,
): string {
  const known = Object.entries(parts).filter((part): part is [string, Value] => part[1] !== undefined)
  return known.map(([name, value]) => `${name}=${write(value)}`).join('&')
}

type Host = 'amap_url' | 'tencent_url'

/**
 * Whether the next key should be used. Tencent's refusals don't tell a spent key from other faults, so each of them
 * counts.
 */
const isKeySpent = (failure: { infocode?: Value }, host: Host) =>
  isRefused(failure) && (host === 'tencent_url' || SPENT_KEY_CODES.includes(Number(failure.infocode)))

/** Chooses the next key for later calls of the same kind. */
function changeKey(kind: MapKeyKind, spent: string) {
  const list = apiNeeds.mapKeys(kind) ?? []
  const next = list[(list.findIndex(({ keyValue }) => keyValue === spent) + 1) % list.length]
  if (next) setStorage('quvanoMapKey', { ...getStorage<object>('quvanoMapKey'), [kind]: next.keyValue })
}

/** Makes a call with a key. If the key is spent, the call fails, and the next one gets another key. */
async function ask<Answer>(url: string, apiHostKey: Host, kind: MapKeyKind, key: string): Promise<Answer> {
  try {
    return await request<unknown, Answer>({ method: 'GET', url, custom: { apiHostKey } })
  } catch (failure) {
    if (isKeySpent(failure as MapAnswer<object>, apiHostKey)) changeKey(kind, key)
    throw failure
  }
}

/** The border crossing, which lies outside every region that the search covers. */
const hengqinTips = () => ({
  status: '1',
  info: 'OK',
  infocode: '10000',
  count: '1',
  tips: [
    {
      id: 'B0FFGX9VZ0',
      name: '横琴口岸',
      district: '广东省珠海市香洲区',
      adcode: '440402',
      location: '113.551088,22.138715',
      address: '琴海东路与顺景路交汇处西150米',
      typecode: '151000',
      city: [],
    },
  ],
})

export const mapGetLocale = () => ({ language: isChinese.value ? 'zh_ch' : 'en', locale: locale.value })

/** The place names around a point. If there is a signal, the call runs in the background. */
export async function mapGeocode(longitude: Value, latitude: Value, signal?: AbortSignal): Promise<MapAddress> {
  const { keyValue: key } = await inBackground(signal, () => keyOf('mapLBSkey'))
  const query = queryOf({
    key,
    location: `${longitude},${latitude}`,
    extensions: 'all',
    roadlevel: 1,
    radius: 200,
    language: mapGetLocale().language,
  })
  return inBackground(signal, () => ask(`/v3/geocode/regeo?${query}`, 'amap_url', 'mapLBSkey', key))
}

/** The service signs the plain text; only the address that is sent is encoded. */
async function tencentTips(key: string, keyword: string, region?: string): Promise<MapTips> {
  const parts = {
    key,
    keyword,
    language: isChinese.value ? 'cn' : 'en',
    region,
    region_fix: region && 1,
  }
  const sig = md5(`${SUGGESTION_PATH}?${queryOf(parts, String)}${await signingKey()}`)
  const url = `${SUGGESTION_PATH}?${queryOf({ ...parts, sig })}`
  return toSuggestions(await ask(url, 'tencent_url', 'mapSearchKey', key))
}

/** Places whose names fit what the passenger types. */
export async function mapInputtips({ keywords, city }: { keywords: string; city?: string }): Promise<MapTips> {
  if (HENGQIN.test(keywords)) return hengqinTips()
  const { keyValue: key, mapType } = await keyOf('mapSearchKey')
  if (mapType === 'Tencent') return tencentTips(key, keywords, city || undefined)
  const region = city ? { city, citylimit: 'true' } : {}
  const query = queryOf({ key, keywords, datatype: 'all', language: mapGetLocale().language, ...region })
  return ask(`/v3/assistant/inputtips?${query}`, 'amap_url', 'mapSearchKey', key)
}

export async function mapDriver(origin: Point, destination: Point): Promise<MapRoute> {
  const askHere = asFromHere(ask<MapRoute>)
  const { keyValue: key } = await keyOf('mapLBSkey')
  return askHere(
    `/v3/direction/driving?${queryOf({ key, origin, destination, extensions: 'all' })}`,
    'amap_url',
    'mapLBSkey',
    key,
  )
}

/** Always finds nothing, so the address search shows an empty list around a point. */
export const mapPlaceAround: (location: Point, radius?: number) => { pois: MapPoi[] } = () => ({ pois: [] })
