export type Settings = Record<string, string | undefined>

/** Addresses to which the app adds paths. */
const HOSTS = /^VITE_(TOLVIK\w*|AMAP|TENCENT|KESTO|TRAVEL|MEMBER|BACK_END_PAGES)_URL$/
/** Addresses that are compared with the browser's own words, letter by letter. */
const ORIGINS = /_ORIGINS?$/
const ADDRESSES = /_(URL|ORIGINS?|TILES)$/
/** Settings that can't be empty. Without them nobody can sign in or find a place, or a menu leads nowhere. */
const NEEDED = [
  'VITE_TOLVIK_ADMIN_URL',
  'VITE_TOLVIK_H5_URL',
  'VITE_TOLVIK_DOC_URL',
  'VITE_AMAP_URL',
  'VITE_TENCENT_URL',
  'VITE_KESTO_URL',
  'VITE_TRAVEL_URL',
  'VITE_MEMBER_URL',
  'VITE_MAP_TILES',
]
/** The values that the app fills into some addresses. Without them the same tile or place would show everywhere. */
const FILLED_IN: [RegExp, string[]][] = [
  [/_TILES$/, ['{z}', '{x}', '{y}']],
  [/_ROUTE_URL$/, ['{lat}', '{lng}']],
]
const THIS_MACHINE = /(^|\.)localhost\.?$|^127\.[\d.]+$|^0\.0\.0\.0$|^\[::1?]$/
/** Values that belong to the sandbox: its keys and pages, and its hotline, mail addresses and filing number. */
const MADE_UP = /^sandbox-|\.localhost\b|\.example$|^0000 0000$|0{8}号/

function faultOfAddress(name: string, address: string): string | undefined {
  const url = URL.canParse(address) ? new URL(address) : undefined
  if (address.startsWith('/') || THIS_MACHINE.test(url?.hostname ?? '')) return "is still the sandbox's"
  // Phones refuse other addresses, and so does a page that may ask for the position.
  if (url?.protocol !== 'https:' || !/^https:\/\/\S+$/i.test(address)) return 'is no https address'
  if (ORIGINS.test(name) && address !== url.origin) return `must name the bare origin, ${url.origin}`
  if (HOSTS.test(name) && /\/$|[?#]/.test(address)) return 'must end without a slash or query'
}

function lackOf(name: string, address: string): string | undefined {
  const wanted = FILLED_IN.find(([names]) => names.test(name))?.[1] ?? []
  // Some tiles count their rows from below.
  const lack = wanted.find((value) => !address.replace('{-y}', '{y}').includes(value))
  return lack && `lacks ${lack}`
}

function faultOf(name: string, value: string): string | undefined {
  if (!value) return NEEDED.includes(name) ? 'is empty' : undefined
  if (ADDRESSES.test(name)) {
    const addresses = name.endsWith('_ORIGINS') ? value.split(/[\s,]+/).filter(Boolean) : [value]
    return addresses.map((address) => faultOfAddress(name, address) ?? lackOf(name, address)).find(Boolean)
  }
  // With the wrong datum every pin would be some hundred metres off.
  if (name === 'VITE_MAP_DATUM' && !['gcj02', 'wgs84'].includes(value)) return 'is neither gcj02 nor wgs84'
  if (MADE_UP.test(value)) return "is still the sandbox's"
}

/** A line for each setting with which the app can't be released. */
export function faultsOf(settings: Settings): string[] {
  return [...new Set([...NEEDED, ...Object.keys(settings)])].sort().flatMap((name) => {
    const value = settings[name]?.trim() ?? ''
    const fault = faultOf(name, value)
    return fault ? [`${name} ${fault}${value && `: ${value}`}`] : []
  })
}
