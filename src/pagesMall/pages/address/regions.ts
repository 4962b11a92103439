import { type AdminRegion, type ReceiveAddress, adminTreeList } from '@/common/api/mall'
import { isCode } from '@/common/text/codes'
import { getStorage, setStorage } from '@/platform/storage'

type Level = 'province' | 'city' | 'county'
export type Region = Pick<ReceiveAddress, `${Level}Code` | `${Level}Name`>
type RegionNames = Partial<Pick<Region, `${Level}Name`>>

const KEY = 'quvanoCityTree'
const WEEK = 7 * 24 * 3_600_000
const COUNTRY = 86
const LEVELS = 3

const namesOf = ({ provinceName, cityName, countyName }: RegionNames) => [provinceName, cityName, countyName]
export const regionText = (region: RegionNames) => namesOf(region).filter(Boolean).join(' ')

function copyOf(regions: unknown, levels: number): AdminRegion[] {
  if (!Array.isArray(regions)) return []
  return regions.map(({ id, adminCode, adminFullname, adminName, parentAdminCode, children }: AdminRegion) => ({
    id,
    adminCode,
    adminFullname,
    adminName,
    parentAdminCode,
    ...(levels > 1 && { children: copyOf(children, levels - 1) }),
  }))
}

/** The tree of regions, which is kept on the phone for a week. */
export async function getCityList(): Promise<AdminRegion[]> {
  const stored = getStorage<{ time?: number; list?: AdminRegion[] }>(KEY)
  if (stored?.list?.length && (!stored.time || Date.now() - stored.time < WEEK)) return stored.list
  const { rows } = await adminTreeList()
  const list = copyOf(rows?.find(({ adminCode }) => isCode(adminCode, COUNTRY))?.children, LEVELS)
  if (list.length > 0) setStorage(KEY, { time: Date.now(), list })
  return list
}

export type Entry = Partial<Pick<AdminRegion, 'adminCode'>> & { adminFullname: string; children?: Entry[] }

/** Fills up the tree so that each branch has three levels. A missing level gets the single entry "-". */
export function entriesOf(regions: Entry[] | undefined, levels = LEVELS): Entry[] {
  const entries = regions?.length ? regions : [{ adminFullname: '-' }]
  return entries.map((entry) => ({
    ...entry,
    children: levels > 1 ? entriesOf(entry.children, levels - 1) : undefined,
  }))
}

/** The rows of the wheels for these codes. From the first unknown code on, the wheels stand at their first row. */
export function indexesOf(entries: Entry[] | undefined, [code, ...below]: unknown[]): number[] {
  if (!entries) return []
  const index = entries.findIndex(({ adminCode }) => adminCode && String(adminCode) === String(code))
  return index < 0
    ? [0, ...indexesOf(entries[0]?.children, [])]
    : [index, ...indexesOf(entries[index]!.children, below)]
}

export function regionOf(chosen: Entry[]): Region {
  const [province, city, county] = chosen.filter(({ adminCode }) => adminCode)
  return {
    provinceCode: province?.adminCode ?? '',
    provinceName: province?.adminFullname ?? '',
    cityCode: city?.adminCode ?? '',
    cityName: city?.adminFullname ?? '',
    countyCode: county?.adminCode ?? '',
    countyName: county?.adminFullname ?? '',
  }
}

/** The codes of a region, which an order knows only by its names. */
export function codesOf(tree: AdminRegion[], { provinceName, cityName, countyName }: RegionNames) {
  const named = (regions?: AdminRegion[], name?: string) => regions?.find((region) => region.adminFullname === name)
  const province = named(tree, provinceName)
  const city = named(province?.children, cityName)
  const county = named(city?.children, countyName)
  return {
    provinceCode: province?.adminCode ?? '',
    cityCode: city?.adminCode ?? '',
    countyCode: county?.adminCode ?? '',
  }
}
